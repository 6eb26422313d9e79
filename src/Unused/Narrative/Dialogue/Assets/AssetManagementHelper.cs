namespace Fernhallow;

/// <summary>Gives authors quick access to the records of all characters and all dialogues.</summary>
public static class AssetManagementHelper
{
    public static CharactersAssetRecord? CharacterRecord => NarrativeAssets.Characters;

    public static FlowchartAssetRecord? FlowchartRecord => NarrativeAssets.Flowcharts;
}
