namespace Fernhallow.Narrative;

/// <summary>A store from which a dialogue can sell. Its things are numbered from 0.</summary>
public interface IDialogueStore
{
    string Name { get; }

    StoreOffer? Offer(int index, bool isProduct);

    bool Buy(int index, bool isProduct);
}

/// <summary>What a dialogue has to know about one thing that is for sale.</summary>
/// <param name="Price">As answers carry it: "30 Coins".</param>
public sealed record StoreOffer(string Name, string Description, string Price, bool IsAvailable, bool IsOwned);

/// <summary>Stores by the names that dialogues use.</summary>
[Seam("trading")]
public static class DialogueStores
{
    public static IDialogueStore? Find(string name) => null;
}
