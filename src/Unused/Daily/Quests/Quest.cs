namespace Fernhallow;

/// <summary>Kind of progress that a quest counts, such as sold wood. A game declares its own kinds in a derived class.</summary>
public abstract class Quest(int id, string name) : Enumeration(id, name);

/// <summary>The kinds of progress that the quests in <see cref="QuestGallery"/> count.</summary>
public sealed class VillageQuest : Quest
{
    public static readonly VillageQuest SellWood = new(0, nameof(SellWood));
    public static readonly VillageQuest PickAcorns = new(1, nameof(PickAcorns));
    public static readonly VillageQuest SendToWork = new(2, nameof(SendToWork));
    public static readonly VillageQuest LetRest = new(3, nameof(LetRest));
    public static readonly VillageQuest ShakeTree = new(4, nameof(ShakeTree));
    public static readonly VillageQuest BuildHouses = new(5, nameof(BuildHouses));
    public static readonly VillageQuest EarnCoins = new(6, nameof(EarnCoins));
    public static readonly VillageQuest SayGoodMorning = new(7, nameof(SayGoodMorning));

    private VillageQuest(int id, string name) : base(id, name) { }

    public override Type Type => typeof(VillageQuest);
}
