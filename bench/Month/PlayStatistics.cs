using System.Globalization;
using System.Text.Json;

namespace Fernhallow.Bench;

/// <summary>Coins and ads after a night without the player.</summary>
/// <param name="Coins">Number of coins that were added to the purse.</param>
/// <param name="CoinsInJar">Number of coins in the jar.</param>
/// <param name="Ads">Number of ads that resting neighbours can offer.</param>
internal sealed record NightResult(int Coins, int CoinsInJar, int Ads);

/// <summary>Progress of a simulated player at the end of a day.</summary>
/// <param name="Coins">Average number of coins earned per minute of play.</param>
/// <param name="Pieces">Number of different clothes and looks.</param>
/// <param name="Levels">Sum of the upgrade levels of all goods.</param>
/// <param name="LongestPause">Longest time in which the player could only collect coins, in seconds.</param>
/// <param name="FirstPause">The longest pause in the first hour of play, in seconds.</param>
/// <param name="LeastCoins">Number of coins earned in the ten minutes of play with the lowest income.</param>
/// <param name="LongestLull">Longest time in which the player saw nothing new, in seconds. Only the first 110 minutes of play
/// count.</param>
/// <param name="RefusedHouses">Number of buildings that the player could pay for but not place, although plots were free.</param>
/// <param name="NewMoments">Number of moments that the player met for the first time.</param>
/// <param name="EmptyVisits">Number of visits in which nobody said anything new.</param>
/// <param name="OpenTales">Number of tales whose end the player doesn't know yet.</param>
/// <param name="Gems">Gems earned since the first day.</param>
internal sealed record DayOfPlay(
    int Day, int Neighbours, int Areas, int Buildings, int Coins, int Pieces, int Levels, int LongestPause, int FirstPause, int LeastCoins,
    int LongestLull, int RefusedHouses, int NewMoments, int EmptyVisits, int OpenTales, int Gems)
{
    /// <summary>Result of the measured night. Null before that night, and for players without one.</summary>
    public NightResult? Night { get; init; }

    internal static DayOfPlay Read(string line) => JsonSerializer.Deserialize<DayOfPlay>(line)!;

    internal string Write() => JsonSerializer.Serialize(this);
}

/// <summary>Records what a simulated player does, with the time in minutes of play.</summary>
internal sealed class PlayStatistics(TextWriter? story)
{
    internal const string WearsPrefix = "puts on ";

    private double _played;
    private double _last;
    private double _today;
    private double _pause;
    private double _firstPause;
    private long _earned;
    private double _tenMinutes;
    private long _inTenMinutes;
    private long _least = int.MaxValue;
    private int _balance;
    private int _gems;
    private int _earnedGems;
    private HashSet<string>? _wardrobe;
    private int _own;
    private string _before = "";
    private readonly HashSet<string> _seen = [];
    private readonly HashSet<string> _refused = [];
    private double _news;
    private double _lull;
    private int _newMoments;
    private int _emptyVisits;
    private bool _hasNews;

    /// <summary>Tales whose last part the player hasn't met.</summary>
    private static int OpenTales => SnuvelActivityLoader.FindCurrentSceneActivities().Count(static a =>
        a is { NeedsAnnouncement: true, LaterParts.Count: 0, exclusions.excludedActivities.Count: > 0, State: not MomentState.Met });

    private static string[] Pieces =>
    [
        .. ClothesInventoryController.Instance.SavedData.Inventory.Where(static c => c.ClothesAmount > 0).Select(static c => c.ClothesID),
        .. LooksInventoryController.Instance.GetAllHairStylesID(), .. LooksInventoryController.Instance.GetAllHairColorsID(),
    ];

    internal double Minute => _played / 60;

    internal void Begin()
    {
        if (_wardrobe == null) _own = (_wardrobe = [.. Pieces]).Count;
        _balance = CurrencyManager.Data.Coins;
        _last = _news = _played;
        CurrencyManager.Data.OnCoinsUpdated -= Count;
        CurrencyManager.Data.OnCoinsUpdated += Count;
        _gems = CurrencyManager.Data.Gems;
        CurrencyManager.Data.OnGemsUpdated -= CountGems;
        CurrencyManager.Data.OnGemsUpdated += CountGems;
    }

    internal void AddPlayTime(float seconds)
    {
        _played += seconds;
        _today += seconds;
        _pause = Math.Max(_pause, _played - _last);
        if (_played <= 3600) _firstPause = Math.Max(_firstPause, _pause);
        if (_played <= 110 * 60) _lull = Math.Max(_lull, _played - _news);
        _tenMinutes += seconds;
        if (_tenMinutes < 600) return;
        _least = Math.Min(_least, _inTenMinutes);
        (_tenMinutes, _inTenMinutes) = (0, 0);
    }

    internal void AddLine(string line) => _hasNews |= AddEncounter(line);

    /// <summary>Records something that the player sees, such as a moment. It is new only the first time.</summary>
    /// <returns>Whether it is new.</returns>
    internal bool AddEncounter(string what)
    {
        if (!_seen.Add(what)) return false;
        if (_played - _news > 60) story?.WriteLine($"        ({(int)(_played - _news)} s without anything new)");
        _news = _played;
        story?.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{Minute,7:0.0} new: {what}"));
        return true;
    }

    /// <summary>Records that the player taps a moment.</summary>
    internal void AddMoment(string name)
    {
        var what = "taps the moment " + name;
        if (AddEncounter(what)) _newMoments++;
        AddEvent(what);
    }

    /// <summary>Records new clothes and looks that the player got as a gift.</summary>
    internal void CheckWardrobe()
    {
        foreach (var piece in Pieces)
        {
            if (_wardrobe!.Add(piece) && !_seen.Contains(WearsPrefix + piece)) AddEncounter("is given " + piece);
        }
    }

    /// <summary>Records a notable event. Collecting coins doesn't count as one.</summary>
    internal void AddEvent(string what)
    {
        // The text of an upgrade ends with the new level. An upgrade shows the player nothing new.
        if (!char.IsAsciiDigit(what[^1]) && what != "reads and follows") AddEncounter(what);
        _last = _played;
        if (what == _before) return;
        _before = what;
        story?.WriteLine(string.Create(CultureInfo.InvariantCulture,
            $"{Minute,7:0.0} {what}, {CurrencyManager.Data.Coins} coins, {CurrencyManager.Data.Gems} gems"));
    }

    /// <summary>Records a building that the player can pay for but not place.</summary>
    internal void AddRefusedHouse(string house)
    {
        if (_refused.Add(house)) story?.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{Minute,7:0.0} no room for {house}"));
    }

    internal void EndVisit()
    {
        if (!_hasNews) _emptyVisits++;
        _hasNews = false;
    }

    internal DayOfPlay End(int day)
    {
        var (neighbours, areas) = (CharactersManager.Instance!, GridAreas_StateController.Instance);
        var levels = ResourcesManager.Instance!.SavedData.ResourceUpgradeList.Sum(static r => r.CurrentLevel);
        var coins = _today == 0 ? 0 : (int)(_earned / (_today / 60));
        var result = new DayOfPlay(day, neighbours.CurrentCharactersNumber(), areas.UnlockedAreasCount,
            MainSceneController.Instance!.PlacedBuildings.Count, coins, Pieces.Length - _own, levels, (int)_pause, (int)_firstPause,
            (int)_least, (int)_lull, _refused.Count, _newMoments, _emptyVisits, OpenTales, _earnedGems);
        _refused.Clear();
        (_newMoments, _emptyVisits) = (0, 0);
        (_today, _earned, _pause) = (0, 0, 0);
        return result;
    }

    private void CountGems(int balance)
    {
        _earnedGems += Math.Max(0, balance - _gems);
        _gems = balance;
    }

    private void Count(int balance)
    {
        _earned += Math.Max(0, balance - _balance);
        _inTenMinutes += Math.Max(0, balance - _balance);
        _balance = balance;
    }
}
