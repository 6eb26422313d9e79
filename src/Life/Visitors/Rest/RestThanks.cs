namespace Fernhallow;

/// <summary>What a neighbour leaves after a rest: some coins, or one of the gems that the great tree still has for that.</summary>
internal static class RestThanks
{
    private const int Coins = 10;
    private const string KnowsRestingGems = "KnowsRestingGems";

    internal static void Leave(CharacterRequest neighbour)
    {
        var gems = VadoTreeBuilding.RemainingRestingGems;
        if (Dice.Unit() >= gems / 10f)
        {
            neighbour.GiveCoinsRewards(Coins);
            return;
        }
        VadoTreeBuilding.RemainingRestingGems = Math.Max(0, gems - 1);
        CurrencyUI.GemsToCome++;
        CurrencyManager.Data.AddGems(1); // it is the player's, even if the game ends before there is time to say so
        var name = neighbour.ForestCharacter.Name;
        if (gems == 1) PassingHint.Mention("KnowsLastGem", "Hint_LastGem", "Hint_LastGem", Show, name);
        else PassingHint.Mention(KnowsRestingGems, "Hint_RestingGem", "Hint_NextGem", Show, name);

        void Show()
        {
            CurrencyUI.GemsToCome--;
            CurrencyManager.Data.AddGems(0); // the counters look again
            Rewards.Show(Reward.Gems(1) with { HidesUnderWindows = true }, from: neighbour.Owner);
        }
    }
}
