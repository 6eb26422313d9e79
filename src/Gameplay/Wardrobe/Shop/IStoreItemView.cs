namespace Fernhallow;

/// <summary>An offer that follows its store while the player looks at it.</summary>
internal interface IStoreItemView
{
    void HandleOnStartShowingWindow();
    void HandleOnStartHiddingWindow();
}
