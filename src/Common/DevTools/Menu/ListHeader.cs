namespace Fernhallow;

/// <summary>Header of a long list: a search field, and a button that returns from an opened group to the list of groups.</summary>
internal static class ListHeader
{
    internal static (SceneObject Return, SceneObject Filter) Compose() =>
        (DevUi.Button("< Return", null, RectLayout.At(0, 1, 430, 42)).Hidden(), DevUi.Filter("", RectLayout.Row(1, 42)));

    /// <param name="opened">Name of the opened group. Null while the list of groups is shown.</param>
    internal static void Show(SceneObject back, InputField filter, string? opened)
    {
        back.Label().Text = opened == null ? "< Return" : $"< Return from \"{opened}\"";
        back.Active = opened != null;
        filter.Owner.Part("View/Placeholder").Label().Text = opened == null ? "Search all" : "Search here";
        filter.Owner.Rect = RectLayout.Row(1, 42, 0, opened == null ? 0 : 446);
    }
}
