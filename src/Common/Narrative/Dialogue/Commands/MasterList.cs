namespace Fernhallow;

/// <summary>The answers of a <see cref="ZeltStoreMenu"/> for things of one kind.</summary>
public sealed class MasterList : List<ListContainer>
{
    /// <summary>Place of the last answer for a thing; -1 when there is none.</summary>
    public int getIndex(int item) => FindLastIndex(o => o.ItemIds == item);

    public bool containsId(int item) => getIndex(item) >= 0;
}
