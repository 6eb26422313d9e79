/*
 * Checks that amounts of money appear as plain digits, without separators between groups of
 * digits, whatever the language. The single test gives out coins and gems, takes the expected
 * prices from the game's own data, and then opens five windows in each language. After each step
 * the local AssertShown reads the labels of active objects: no text may match GroupedDigits, and
 * the given amounts must all be found.
 */
using System.Text.RegularExpressions;

namespace Fernhallow.Tests;

public sealed partial class AmountTests() : SettledVillage(7)
{
    [Fact]
    public void Amounts_have_no_separators_in_any_language_and_window()
    {
        ResourcesManager.Instance!.resourcesSaveData =
            new ResourceUpgradeSaveData { ResourceUpgradeList = [new ResourceUpgradeObject("wood") { CurrentLevel = 8 }] };
        Rewards.Give(Reward.Coins(1020), from: null);
        Rewards.Give(Reward.Gems(4321), from: null);
        Game.Run(2);
        var index = Localization.Instance;
        var house = $"{BuildingDataOf("potter.building").Price}"; // price of the next house
        var gifts = Resources.Load<DailyRewardData>(DailyRewardData.Path)!;
        var gift = gifts.CoinsByNeighbours[7] * gifts.DaysRewards[3].Reward.MinAmount;
        var box = StoreClothesController.Instance.ClotheBoxesDataDict["ClotheBoxCoins"].Price;
        foreach (var language in index.LanguageCodes)
        {
            index.SelectLanguage(language);
            Game.Run(0.1f);
            AssertShown($"{Money.Coins}", "4321", house); // the counters, and the sign with the next house
            foreach (var (window, amount) in new[]
            {
                (WindowIDs.BUILDING_STORE_WINDOW_ID, house),
                (WindowIDs.GEM_STORE_WINDOW_ID, $"{TableFile.Read("gem-store").Max(static r => r.Int("coins"))}"),
                (WindowIDs.DAILY_REWARD_WINDOW_ID, $"{gift}"),
                (WindowIDs.RESOURCE_UPGRADE_WINDOW_ID, $"{ResourcesManager.Instance.GetResourceUpgradeCost("wood")}"),
                (WindowIDs.CLOTHES_SUITCASE_WINDOW_ID, $"{box}"),
            })
            {
                Show<MenuWindow>(window);
                AssertShown(amount);
            }
            // The player must own fewer coins than the box costs, as the text after the click is
            // expected to name the difference.
            Scenes.FindAll<Button>().First(b => b.IsReachable && b.Owner.GetBelow<Label>().Any(l => l.Text == $"{box}")).Click();
            Game.Run(0.5f);
            AssertShown($"{box - Money.Coins}"); // the number of missing coins, inside a sentence
            Menu.MenuSystem.CloseAll();
            Game.Run(0.5f);

            void AssertShown(params string[] amounts)
            {
                string[] texts = [.. Scenes.FindAll<Label>().Where(static l => l.Owner.ActiveInScene).Select(static l => l.Text)];
                Assert.Equal([], texts.Where(static t => GroupedDigits().IsMatch(t)));
                // The word boundaries keep an amount from being found inside a longer number: 4321
                // is found in "4321 coins" but not in "14321".
                Assert.All(amounts, a =>
                    Assert.True(texts.Any(t => Regex.IsMatch(t, $@"\b{a}\b")), $"{language}: {a} is nowhere to be seen"));
            }
        }
    }

    /// <summary>
    /// Matches a digit, one separator and exactly three digits, so "1,020" and "1 020" are found,
    /// but "1020", "12,5" and "1.0204" are not.
    /// </summary>
    [GeneratedRegex(@"\d[.,'’ \u00A0\u202F]\d{3}(?!\d)")]
    private static partial Regex GroupedDigits();
}
