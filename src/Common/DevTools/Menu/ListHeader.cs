namespace Fernhallow;

/// <summary>Stands above a long list: a line to search with, and the way back out of what was opened.</summary>
internal static class ListHeader
{
    internal static (SceneObject Return, SceneObject Filter) Compose() =>
        (DevUi.Button("< Return", null, RectLayout.At(0, 1, 430, 42)).Hidden(), DevUi.Filter("", RectLayout.Row(1, 42)));

    /// <param name="opened">Null at the top, where there is nowhere to return to.</param>
    internal static void Show(SceneObject back, InputField filter, string? opened)
    {
        back.Label().Text = opened == null ? "< Return" : $"< Return from \"{opened}\"";
        back.Active = opened != null;
        filter.Owner.Part("View/Placeholder").Label().Text = opened == null ? "Search all" : "Search here";
        filter.Owner.Rect = RectLayout.Row(1, 42, 0, opened == null ? 0 : 446);
    }
}
