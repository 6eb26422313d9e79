namespace Fernhallow;

/// <summary>The two records that authors ask for most.</summary>
public static class AssetManagementHelper
{
    public static CharactersAssetRecord? CharacterRecord => NarrativeAssets.Characters;

    public static FlowchartAssetRecord? FlowchartRecord => NarrativeAssets.Flowcharts;
}
