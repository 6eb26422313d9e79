namespace Fernhallow;

/// <summary>Offer in a store's window. It updates itself while the window is open.</summary>
internal interface IStoreItemView
{
    void HandleOnStartShowingWindow();
    void HandleOnStartHiddingWindow();
}
