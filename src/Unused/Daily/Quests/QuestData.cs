/*
 * Turns each row of the quest table into a resource that can be loaded from one folder. Register
 * has to run before the quests are looked up, because it makes their paths known.
 */
namespace Fernhallow;

/// <summary>Definition of a quest in the table of quests.</summary>
public sealed class QuestData : DataAsset
{
    public const string Folder = "Data/Quests";

    public required Quest questId { get; init; }
    public required QuestType type { get; init; }
    public string title { get; init; } = "";
    public string description { get; init; } = "";

    /// <summary>Progress that the player has to reach.</summary>
    public int goal { get; init; }
    public QuestReward reward { get; init; }
    public int rewardAmount { get; init; }
    public int experienceGained { get; init; }

    internal static void Register()
    {
        // Registers a function instead of a finished object, under a path such as
        // Data/Quests/SellWood.
        foreach (var row in TableFile.Read("quests")) Resources.Register($"{Folder}/{row.Text("id")}", () => Make(row));
    }

    /// <summary>
    /// The id serves as both the asset's name and the name of the VillageQuest member, so the two
    /// have to match. Enum.Parse throws if the reward is unknown, and it is case-sensitive.
    /// </summary>
    private static QuestData Make(TableRow row) => new()
    {
        Name = row.Text("id"), questId = Enumeration.GetMemberByName<VillageQuest>(row.Text("id"))!,
        type = Enumeration.GetMemberByName<QuestType>(row.Text("type"))!, title = row.Text("title"), description = row.Text("description"),
        goal = row.Int("goal"), reward = Enum.Parse<QuestReward>(row.Text("reward")), rewardAmount = row.Int("amount"),
        experienceGained = row.Int("experience"),
    };
}
