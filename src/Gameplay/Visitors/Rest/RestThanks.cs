namespace Fernhallow;

/// <summary>
/// Gives the reward that a neighbour leaves after a rest: some coins, or one of the great tree's remaining gems
/// (<see cref="VadoTreeBuilding.RemainingRestingGems"/>).
/// </summary>
internal static class RestThanks
{
    private const int Coins = 10;
    private const string KnowsRestingGems = "KnowsRestingGems";

    internal static void GiveReward(CharacterRequest neighbour)
    {
        var gems = VadoTreeBuilding.RemainingRestingGems;
        if (Dice.Unit() >= gems / 10f)
        {
            neighbour.GiveCoinsRewards(Coins);
            return;
        }
        VadoTreeBuilding.RemainingRestingGems = Math.Max(0, gems - 1);
        neighbour.GiveCurrencyReward(1, CurrencyType.Gems);
        var name = neighbour.ForestCharacter.DisplayName;
        if (gems == 1) PassingHint.Mention("KnowsLastGem", "Hint_LastGem", "Hint_LastGem", static () => { }, name);
        else if (neighbour.ForestCharacter.CharacterData() is { } data)
            PassingHint.Mention(KnowsRestingGems, "Hint_RestingGem", data.RestedKey, static () => { }, name);
    }
}
