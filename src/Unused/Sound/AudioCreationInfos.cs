/*
 * Declares two kinds of asset creation info that add no members to their base class.
 */
namespace Fernhallow;

public sealed class AudioFolderCreationInfo : AssetCreationInfo;

public sealed class AudioPropertiesCreationInfo : AssetCreationInfo;
