namespace Fernhallow;

/// <summary>One way out of the menu. It is hidden as long as the village lacks its window.</summary>
/// <param name="Place">The entries stand in the order of their places.</param>
public sealed record MenuEntry(int Place, string Icon, UiText Caption, string Window);
