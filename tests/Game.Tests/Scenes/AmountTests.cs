using System.Text.RegularExpressions;

namespace Fernhallow.Tests;

public sealed partial class AmountTests() : SettledVillage(7)
{
    [Fact]
    public void Amounts_are_plain_digits_in_every_language_wherever_they_stand()
    {
        ResourcesManager.Instance!.resourcesSaveData =
            new ResourceUpgradeSaveData { ResourceUpgradeList = [new ResourceUpgradeObject("wood") { CurrentLevel = 8 }] };
        Rewards.Give(Reward.Coins(1020), from: null);
        Rewards.Give(Reward.Gems(4321), from: null);
        Game.Run(2);
        var index = Localization.Instance;
        foreach (var language in index.LanguageCodes)
        {
            index.SelectLanguage(language);
            Game.Run(0.1f);
            Shows($"{Money.Coins}", "4321", "12500"); // the counters, and the sign of the next house
            foreach (var (window, amount) in new[]
            {
                (WindowIDs.BUILDING_STORE_WINDOW_ID, "12500"), (WindowIDs.GEM_STORE_WINDOW_ID, "6000"),
                (WindowIDs.DAILY_REWARD_WINDOW_ID, "2700"), (WindowIDs.RESOURCE_UPGRADE_WINDOW_ID, "24414"),
                (WindowIDs.CLOTHES_SUITCASE_WINDOW_ID, "5000"),
            })
            {
                Show<MenuWindow>(window);
                Shows(amount);
            }
            Scenes.FindAll<Button>().First(static b => b.IsWithinReach && b.Owner.GetBelow<Label>().Any(static l => l.Text == "5000")).Click();
            Game.Run(0.5f);
            Shows($"{5000 - Money.Coins}"); // in a sentence: so many are missing
            Menu.MenuSystem.CloseAll();
            Game.Run(0.5f);

            void Shows(params string[] amounts)
            {
                string[] texts = [.. Scenes.FindAll<Label>().Where(static l => l.Owner.ActiveInScene).Select(static l => l.Text)];
                Assert.Equal([], texts.Where(static t => Grouped().IsMatch(t)));
                Assert.All(amounts, a => Assert.True(texts.Any(t => Regex.IsMatch(t, $@"\b{a}\b")), $"{language}: {a} is nowhere to be seen"));
            }
        }
    }

    [GeneratedRegex(@"\d[.,'’ \u00A0\u202F]\d{3}(?!\d)")]
    private static partial Regex Grouped();
}
