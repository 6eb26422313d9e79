/*
 * Looks up and sets ready dates by key in a saved record. Instance creates the component on first
 * use and keeps it across scenes, so callers need no setup.
 */
namespace Fernhallow;

/// <summary>Saves the date at which each kind of special building is ready.</summary>
public sealed class SpecialsTimersManager : Component
{
    private readonly SavedRecord<SpecialsTimers> _saved = new("f1d622e8-e540-4c87-9fe6-9dca42357a29", static () => new());

    public static SpecialsTimersManager Instance
    {
        get
        {
            if (Scenes.The<SpecialsTimersManager>() is { } there) return there;
            var made = new SpecialsTimersManager();
            Scenes.Add(new SceneObject("SpecialsBuildingsTimersManager") { Components = { made } }).KeepAcrossScenes();
            return made;
        }
    }

    public SpecialsTimers TempSpecialsTimersData => _saved.Value;

    public bool ExistsTimer(string key) => TempSpecialsTimersData.Find(key) != null;

    /// <summary>
    /// Call ExistsTimer first: a missing key throws here, and so does a damaged date, which Find
    /// treats as missing.
    /// </summary>
    public DateTime GetNextTimer(string key) =>
        TempSpecialsTimersData.Find(key) ?? throw new KeyNotFoundException($"There is no special timer \"{key}\".");

    public void SetNextTimer(string key, DateTime date) => _saved.Change(timers => timers.Set(key, date));
}
