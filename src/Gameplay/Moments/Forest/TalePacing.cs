namespace Fernhallow;

/// <summary>
/// Numbers that decide how fast the player meets new moments. They are tuned for 25 minutes of play each evening. The player then meets
/// about 35 moments in the first week and one on each following evening, and the last tale ends late in the sixth week. If moments came
/// faster, there would be none left at the end. <see cref="DailyNewMoments"/> uses these numbers.
/// </summary>
internal static class TalePacing
{
    /// <summary>
    /// When the player knows this many moments, the number of new moments per day becomes limited. A player gets there after three or four
    /// evenings. Before that, the next moment comes after a short pause.
    /// </summary>
    internal const int DailyLimitFrom = 22;

    /// <summary>
    /// When the player knows this many moments, each day brings fewer new ones. A player gets there on the fifth evening. If the number
    /// were lower, the first sessions of ten minutes would bring nothing new. If it were higher, the tales would end before the sixth week.
    /// </summary>
    internal const int LowerLimitFrom = 29;

    /// <summary>When the player knows this many moments, each day brings only one new moment.</summary>
    internal const int OnePerDayFrom = 33;

    /// <summary>
    /// First id in activities.csv that belongs to the tales for the fifth and sixth week. Only one part of these tales comes each day, no
    /// matter how long the player plays.
    /// </summary>
    internal const int FirstLateTaleId = 66;

    /// <summary>
    /// Number of days on which the player can ignore a new moment before another one replaces it. The ignored moment comes back later.
    /// </summary>
    internal const int MaxIgnoredDays = 2;

    /// <summary>
    /// Seconds without a dialogue until the next new moment comes. Dialogues of known moments don't count. No moment comes if the limit for
    /// the day is reached.
    /// </summary>
    internal const float Pause = 285;

    /// <summary>
    /// Seconds without a dialogue before the next part of a tale replaces the part that the player met last. Dialogues of known moments
    /// don't count. Used if the old part is still in the village when the game starts.
    /// </summary>
    internal const float LastMomentSeconds = 180;

    /// <summary>Seconds in a session after which additional moments come, beyond the limit of <see cref="NewPerDay"/>.</summary>
    internal const double LongSessionSeconds = 2700;

    /// <summary>
    /// Seconds between two additional moments, once the player has reached <see cref="LowerLimitFrom"/>. Also the seconds until another
    /// moment comes for a day on which the player was away: a visit of three hours makes up for a week, and one of 25 minutes for one day.
    /// </summary>
    internal const double SecondsBetweenExtras = 1200;

    /// <summary>Largest number of missed days that the player can catch up on.</summary>
    internal const int MaxMissed = 14;

    /// <summary>Number of days without a new moment in the evening after which moments for the night also come by day.</summary>
    internal const int MaxDaysWithoutEvening = 6;

    /// <summary>
    /// Seconds after the player's first tap on a moment with a purchased item. During this time, only a moment with a later purchase can
    /// replace it.
    /// </summary>
    internal const float ProtectedSeconds = 1200;

    private const float MinPause = 150;

    /// <summary>
    /// How long a moment is postponed. If a date is further away than this, a dialogue has set it, or the clock was ahead.
    /// </summary>
    internal static readonly TimeSpan PostponedTime = TimeSpan.FromDays(1);

    /// <summary>Returns how many new moments a day brings, by the number of moments that the player knows.</summary>
    internal static int NewPerDay(int knownCount) => knownCount switch { < LowerLimitFrom => 4, < OnePerDayFrom => 2, _ => 1 };

    /// <summary>
    /// Returns the seconds without a dialogue until the next moment, while there is no daily limit yet. Each new neighbour takes longer to
    /// come than the one before. So the pause grows with the number of neighbours, and the moments last until the next neighbour comes.
    /// </summary>
    /// <param name="isFirst">Whether this is the first new moment of the session. It comes sooner, so that a session of ten minutes also
    /// brings something new.</param>
    internal static float PauseFor(int neighbours, bool isFirst)
    {
        var pause = Math.Max(MinPause, MathF.Pow(neighbours, 2) * 4);
        return isFirst ? Math.Min(pause, Pause) : pause;
    }
}
