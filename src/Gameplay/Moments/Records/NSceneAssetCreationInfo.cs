namespace Fernhallow;

/// <summary>What an author says about a new scene.</summary>
[CustomAssetCreationInfo(typeof(NSceneData))]
public sealed class NSceneAssetCreationInfo : AssetCreationInfo
{
    public NSceneType sceneType { get; set; } = NSceneType.Basic;
}
