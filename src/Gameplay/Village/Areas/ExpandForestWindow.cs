/*
 * Creates the texts, buttons and pictures of the window, hands those that change to a new
 * ExpandForestUI, and places the same objects in the window's canvas. Nothing here depends on a
 * particular area: ExpandForestUI fills in the price, rumour and icon, and switches the
 * alternatives on and off each time the window starts to show.
 */
namespace Fernhallow;

/// <summary>Builds the window that sells an area, see <see cref="ExpandForestUI"/>.</summary>
internal static class ExpandForestWindow
{
    /// <summary>
    /// Trees and fog in the picture at the top of the window, from back to front. X is the middle and Y the lower edge of a drawing.
    /// </summary>
    private static readonly (string Drawing, float X, float Y, float Height)[] _wood =
    [
        ("tree-pine", -306, 70, 196), ("tree-round", -186, 82, 170), ("tree-pine", 196, 74, 190), ("tree-pine", 96, 84, 176),
        ("fog-a", 60, 60, 120), ("tree-round", 300, 26, 222), ("tree-pine", -96, 52, 206), ("tree-round", -262, 14, 214),
        ("fog-b", -170, 0, 124), ("fern", 214, 16, 74), ("log", 70, 12, 92), ("mushrooms-a", -60, 8, 70), ("fog-a", 300, -24, 120),
    ];

    internal static SceneObject Compose()
    {
        // width 0, because the row makes the label as wide as its text
        var price = Ui.Text("", RectLayout.Center(0, 60), 40, FontWeight.ExtraBold);
        // The coin is only the initial sprite. ExpandForestUI.UpdateUI sets the gem or coin sprite
        // by the area's currency, and hides the icon if there is no currency.
        var icon = Ui.Image("icon-coin", RectLayout.Center(64, 64));
        var container = Ui.Row(RectLayout.Center(300, 80, 0, -192), 12, icon, price);
        // Has the same centre as the price row, since UpdateUI shows the row for a cost above 0
        // and this text otherwise, never both.
        var free = Ui.Text(Ui.Key("GenericFree"), RectLayout.Center(300, 60, 0, -192), 40, FontWeight.ExtraBold);
        var buy = Ui.TextButton(Ui.Key("Expand_Buy"), null, RectLayout.At(0.5f, 0, 330, 100, 0, 46));
        var (neighbours, walks) = (Reason("Expand_Text"), Reason("Expand_Walks"));
        var (wish, neighbour, rest) = (Reason("Expand_Wish"), Reason("Expand_Room"), Reason("Expand_Rest"));
        var shelves = Ui.RoundButton("icon-store", Ui.Key("Hud_Store"), static () =>
            MenuController.Instance.ShowWindow(WindowIDs.BUILDING_STORE_WINDOW_ID, hideOtherWindows: true),
            RectLayout.At(1, 0, 110, 110, -40, 62), 0.8f, onPaper: true);
        var rumour = Ui.Text("", RectLayout.Center(640, 70, 0, -108), 26, FontWeight.SemiBold);
        var window = new ExpandForestUI
        {
            Shelves = shelves,
            Rumour = rumour.Label(),
            Reasons = (neighbours, walks),
            Missing = (wish, neighbour, rest),
            priceContainer = container,
            freeText = free,
            priceText = price.Label(),
            currencyImage = icon.Get<Image>()!,
            buyButton = buy.Button(),
            BuyPlate = buy.Get<Image>()!,
            Affordable = Sprites.Get("ui-button-primary"),
            Unaffordable = Sprites.Get("ui-button-disabled"),
            coinSpriteIcon = Sprites.Get("icon-coin"),
            gemSpriteIcon = Sprites.Get("icon-gem"),
        };
        // The backdrop comes first in the list and the drawings follow in the order of the table.
        // Each drawing is 1.8 times as wide as it is high, so the first pine, 196 high, gets a
        // width of 352.8.
        return Ui.WindowCanvas(window, WindowIDs.EXPAND_FOREST_WINDOW_ID, Ui.Window(Ui.Key("Expand_Title"), 840, 810, Ui.GoBack,
            Ui.View(RectLayout.At(0.5f, 1, 752, 290, 0, -52), [Ui.Image("expand-wood", RectLayout.Fill()), .. _wood.Select(static t =>
                Ui.Image(t.Drawing, RectLayout.At(0.5f, 0, t.Height * 1.8f, t.Height, t.X, t.Y)))]),
            neighbours,
            walks,
            wish,
            neighbour,
            rest,
            rumour,
            container,
            free,
            buy,
            shelves));
    }

    /// <summary>
    /// All five reasons get this same rectangle and would overlap if shown together. UpdateUI keeps
    /// exactly one active, so a new reason must also be added to its list there.
    /// </summary>
    private static SceneObject Reason(string key) => Ui.Text(Ui.Key(key), RectLayout.Center(640, 90, 0, -26), 28);
}
