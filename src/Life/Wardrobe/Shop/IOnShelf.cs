namespace Fernhallow;

/// <summary>An offer that follows its store while the player looks at it.</summary>
internal interface IOnShelf
{
    void HandleOnStartShowingWindow();
    void HandleOnStartHiddingWindow();
}
