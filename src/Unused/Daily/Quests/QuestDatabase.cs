/*
 * Looks up quest definitions and draws random ones from a list that is loaded at the first access
 * and kept until a restart. QuestData.Register has to run before that first access, since later
 * registrations don't refresh the list.
 */
namespace Fernhallow;

/// <summary>All quests that are defined in the table of quests.</summary>
public static class QuestDatabase
{
    private static readonly ResetAtRestart _reset = new(static () => _all = null);

    private static IReadOnlyList<QuestData>? _all;

    public static IReadOnlyList<QuestData> AllQuests => _all ??= Resources.LoadAll<QuestData>(QuestData.Folder);

    public static QuestData? GetQuestById(Quest quest) => AllQuests.FirstOrDefault(q => q.questId == quest);

    /// <summary>
    /// Compares the title that is shown to players, not the id of the row.
    /// </summary>
    public static QuestData? GetQuestByName(string name) => AllQuests.FirstOrDefault(q => q.title == name);

    /// <summary>Random repeatable quests. There may be fewer than asked for.</summary>
    public static List<QuestData> GetRandomRepeatableQuests(int amount, IReadOnlyCollection<QuestData>? questsToExclude = null)
    {
        var left = AllQuests.Where(static q => q.type == QuestType.Repeatable).Except(questsToExclude ?? []).ToList();
        var drawn = new List<QuestData>();
        while (drawn.Count < amount && left.Count > 0)
        {
            var index = Dice.Int(0, left.Count);
            drawn.Add(left[index]);
            // A drawn quest leaves the pool, so it can't be drawn twice. Asking for 3 when 2 are
            // left gives 2, and an amount of 0 gives an empty list.
            left.RemoveAt(index);
        }
        return drawn;
    }
}
