namespace Fernhallow;

/// <summary>The members of a <see cref="BaseAssetRecord{TBase, TGame}"/> that don't depend on the type of its assets.</summary>
internal interface IAssetRecord
{
    bool IsListed { get; }

    void Refresh();
}
