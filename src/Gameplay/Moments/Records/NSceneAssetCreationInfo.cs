namespace Fernhallow;

/// <summary>Settings for a new scene in an authoring tool.</summary>
[CustomAssetCreationInfo(typeof(NSceneData))]
public sealed class NSceneAssetCreationInfo : AssetCreationInfo
{
    public NSceneType sceneType { get; set; } = NSceneType.Basic;
}
