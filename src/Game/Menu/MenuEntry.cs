namespace Fernhallow;

/// <summary>Entry of the menu, which opens a window. The entry is hidden if the village has no such window.</summary>
/// <param name="Place">Position in the menu. Entries with lower numbers come first.</param>
/// <param name="Window">ID of the window.</param>
public sealed record MenuEntry(int Place, string Icon, UiText Caption, string Window);
