namespace Fernhallow;

/// <summary>Builds the window with the upgrades of all goods, see <see cref="ResourceUpgradeUI"/>.</summary>
internal static class ResourceUpgradeWindow
{
    /// <summary>Room for five rows and the top of a sixth one, which shows that the list goes on.</summary>
    private static readonly Vector2 _size = new(980, 832);

    internal static SceneObject Compose()
    {
        var list = Ui.List(RectLayout.Fill(44, 70, 44, 44), default, new Vector2(0, 14), new Margins(10, 10, 10, 10));
        var scroll = list.Get<ScrollView>()!;
        var reset = new ScrollReset { _scrollRect = scroll, _isHorizontal = false, _initialScrollPosition = 1 };
        list.Components.Add(reset);
        var village = Ui.View(RectLayout.Row(0, 210, 23, 23, 23), Ui.StretchedImage("store-village", RectLayout.Fill()));
        var window = new ResourceUpgradeUI
        {
            _ParentTransform = list.Part("Content"), _ScrollReset = reset, Scroll = scroll, Village = village, Size = _size,
        };
        return Ui.WindowCanvas(window, WindowIDs.RESOURCE_UPGRADE_WINDOW_ID,
            Ui.Window(Ui.Key("Upgrades_Title"), _size.X, _size.Y, Ui.GoBack, village, list));
    }
}
