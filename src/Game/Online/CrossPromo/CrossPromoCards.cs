/*
 * Builds one hidden card for a given picture size and returns its item, not the scene object. The
 * item is made first, because both the tap on the frame and the cross call its methods; whoever
 * shows the card has to make it visible.
 */
namespace Fernhallow.Online;

/// <summary>The cards for other games: a picture in a frame, and a cross.</summary>
internal static class CrossPromoCards
{
    internal static CrossPromoItem Compose(CrossPromoMedia.ImageSize size)
    {
        // Banners hang from the top, the icon sits at the right edge, and sizes not named here get
        // the large landscape card.
        var rect = size switch
        {
            CrossPromoMedia.ImageSize.LargeBanner or CrossPromoMedia.ImageSize.Banner => RectLayout.At(0.5f, 1, 640, 200, 0, -30),
            CrossPromoMedia.ImageSize.Icon => RectLayout.At(1, 0.5f, 128, 128, -40, 0),
            CrossPromoMedia.ImageSize.InlineRectangle => RectLayout.Center(600, 500),
            CrossPromoMedia.ImageSize.Rectangle => RectLayout.Center(800, 800),
            CrossPromoMedia.ImageSize.InterstitialPortrait => RectLayout.Center(768, 1024),
            _ => RectLayout.Center(1366, 860),
        };
        // Takes no touches itself, so that they reach the button on the frame around it.
        var picture = new StageImage { TakesTouches = false };
        var item = new CrossPromoItem { promoImage = picture };
        var tap = new Button { HoverScale = 1, PressDepth = 0 }; // or it would grow over its frame
        tap.Clicked += item.GoToGame;
        var framed = new SceneObject("Frame")
        {
            Rect = RectLayout.Fill(16, 16, 16, 16),
            Components = { new Mask { Radius = 14 }, new Image { Tint = Color.Clear }, tap },
            Children = { new SceneObject("Picture") { Rect = RectLayout.Fill(), Components = { picture } } },
        };
        return Ui.Panel(rect, framed, Ui.CloseButton(item.HideItem)).Named(size.ToString()).With(item).Hidden().Get<CrossPromoItem>()!;
    }
}
