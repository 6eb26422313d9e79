namespace Fernhallow;

/// <summary>
/// How fast the player meets what is new in the village. Who comes for 25 minutes each evening meets some 35 moments in the first week and
/// then one on each evening, so that the youngest tale ends late in the sixth week: what comes sooner is missing there.
/// <see cref="DailyNewMoments"/> keeps to these numbers.
/// </summary>
internal static class TalePacing
{
    /// <summary>Who knows so many moments, after three or four evenings, meets the others by the day. Until then they come as fast as there
    /// is time for them.</summary>
    internal const int DailyLimitFrom = 22;

    /// <summary>Who knows so many, as on the fifth evening, has fewer a day. Any earlier, the first visits of ten minutes would bring
    /// nothing new; any later, the tales would end before the sixth week does.</summary>
    internal const int LowerLimitFrom = 29;

    /// <summary>Who knows so many has one a day, up to the last.</summary>
    internal const int OnePerDayFrom = 33;

    /// <summary>The number in activities.csv from which on tales are for the fifth and sixth week: they come one part a day, however long
    /// somebody plays.</summary>
    internal const int FirstLateTaleId = 66;

    /// <summary>What nobody has looked at on so many days makes room for something else, and comes back later.</summary>
    internal const int MaxIgnoredDays = 2;

    /// <summary>Seconds without a story until the next one comes, as long as the day has any left.</summary>
    internal const float Pause = 285;

    /// <summary>Seconds of a visit after which it brings more than its day has, whatever <see cref="NewPerDay"/> says.</summary>
    internal const double LongSessionSeconds = 1800;

    /// <summary>Seconds from one of those to the next, for whoever has fewer a day.</summary>
    internal const double SecondsBetweenExtras = 1200;

    /// <summary>Seconds for which nothing takes the place of what was bought for, once it was looked at, but another purchase.</summary>
    internal const float ProtectedSeconds = 1200;

    private const float MinPause = 150;

    /// <summary>For how long the village is drawn without what the day has no room for. A later date was set while the clock was ahead, or
    /// by a story.</summary>
    internal static readonly TimeSpan PostponedTime = TimeSpan.FromDays(1);

    /// <summary>How many new ones a day brings to whoever knows so many.</summary>
    internal static int NewPerDay(int knownCount) => knownCount switch { < LowerLimitFrom => 4, < OnePerDayFrom => 2, _ => 1 };

    /// <summary>
    /// Seconds without a story until the next one, as long as they come as fast as they can. The next neighbour is longer in coming each
    /// time, and what there is to tell has to last until then.
    /// </summary>
    /// <param name="isFirst">Of this visit. Whoever comes for ten minutes gets something new, too, however many live there.</param>
    internal static float PauseFor(int neighbours, bool isFirst)
    {
        var lull = Math.Max(MinPause, MathF.Pow(neighbours, 2) * 4);
        return isFirst ? Math.Min(lull, Pause) : lull;
    }
}
