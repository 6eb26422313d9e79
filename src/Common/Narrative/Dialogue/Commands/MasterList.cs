namespace Fernhallow;

/// <summary>A list of answers in a <see cref="ZeltStoreMenu"/>, such as all answers that sell a product.</summary>
public sealed class MasterList : List<ListContainer>
{
    /// <summary>Returns the index of the last answer for an item, or -1 if there is none.</summary>
    public int getIndex(int item) => FindLastIndex(o => o.ItemIds == item);

    public bool containsId(int item) => getIndex(item) >= 0;
}
