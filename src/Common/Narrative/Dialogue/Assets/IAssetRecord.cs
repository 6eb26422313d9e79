namespace Fernhallow;

/// <summary>What all records of dialogue assets have in common.</summary>
internal interface IAssetRecord
{
    bool IsListed { get; }

    void Refresh();
}
