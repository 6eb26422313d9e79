/*
 * Declares two kinds of AssetCreationInfo that differ only by type.
 */
namespace Fernhallow.Presentation;

public sealed class AudioFolderCreationInfo : AssetCreationInfo;

public sealed class AudioPropertiesCreationInfo : AssetCreationInfo;
