/*
 * Opens popups through a PopupNavigationController in a game without a screen and checks their
 * layout, their timing and what remains after closing. Most tests let Popups.Place build the
 * popups, push one of them, run the game for a moment and then look at its state. One test instead
 * puts a popup into the scene by hand, because such a popup must outlive its closing.
 */
namespace Fernhallow.Tests;

public sealed class PopupTests : IDisposable
{
    private readonly HeadlessGame _game = new();

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData("en")]
    [InlineData("es")]
    public void Every_popup_opens_without_cut_off_texts_and_closes(string language)
    {
        GameSetup.Register();
        Localization.Instance.SelectLanguage(language);
        var popups = new PopupNavigationController();
        _game.Spawn(Popups.Place(popups));
        foreach (var name in (string[])["AppExitPopup", "GDPR_OptOut", "CCPA_OptOut", "IOS14PopUp"])
        {
            var popup = popups.GetPopup<ConfirmationPopup>(name)!;
            // The cancel button closes the popup only through this callback, so it must be set
            // before OnCancelButton is called below.
            popup.SetOnCancel(popups.PopNavigationItem);
            popups.PushNavigationItem(popup);
            _game.Run(0.5f);
            // Half a second is enough for the opening to end. Only then does the popup have to
            // accept input.
            Assert.True(popup.CanvasGroup!.Interactable);
            Assert.All(popup.Owner.GetBelow<Label>(), label =>
            {
                Assert.False(label.IsCutOff, $"{name}: {label.Text}");
                Assert.DoesNotContain("[", label.Text);
            });
            _game.SaveScreenshot($"{name}-{language}");
            popup.OnCancelButton();
            _game.Run(0.5f);
            // The popup object itself is gone after closing, unlike a popup that belongs to the
            // scene.
            Assert.False(popup.Alive());
            Assert.False(popups.IsAnyPopupOpen());
        }
    }

    [Fact]
    public void A_notice_has_its_icon_beside_the_text_and_hides_an_empty_title()
    {
        GameSetup.Register();
        var popups = new PopupNavigationController();
        _game.Spawn(Popups.Place(popups));
        var notice = popups.GetPopup<NotificationPopup>("NotificationPopup")!;
        const string text =
            "The mill has ground all the corn of this summer. There will be bread for everybody until the first snow falls.";
        notice.Configure(
            new NotificationPopup.NotificationData(text, Sprites.Get("icon-coin"), 1, null, StoryAlertOpenMode.waitToCloseByUserInput));
        popups.PushNavigationItem(notice);
        _game.Run(0.5f);
        // The button is still hidden after 0.5 s and must be there after 1.5 s, which is checked
        // further down.
        Assert.False(notice._acceptButton!.Owner.Active);
        Assert.False(notice.title!.Owner.ActiveInScene);
        Assert.False(notice.message!.IsCutOff);
        // Both edges are converted to screen coordinates, since the bounds of each object refer to
        // its own transform and can't be compared directly.
        Assert.True(Right(notice.iconRenderer!) <= Left(notice.message));
        _game.SaveScreenshot("NotificationPopup");
        _game.Run(1);
        Assert.True(notice._acceptButton.Owner.Active);
        Assert.NotNull(popups.GetPopup<ConfirmationPopup>());
        Assert.NotNull(popups.GetPopup<ModalPopup>());

        static float Left(Component shown) => shown.Owner.Transform.ToScreen(shown.Owner.Transform.Bounds.Min).X;
        static float Right(Component shown) => shown.Owner.Transform.ToScreen(shown.Owner.Transform.Bounds.Max).X;
    }

    [Fact]
    public void A_popup_that_belongs_to_the_scene_is_not_destroyed_when_it_closes()
    {
        var popups = new PopupNavigationController();
        var scenePopup = new AlertPopup { _acceptButton = new Button() };
        // The popup is entered in the cache before Init, and is later found by the name of its
        // scene object, "Mine".
        popups._cachedPopups.Add(scenePopup);
        _game.Spawn(
            new SceneObject("popups") { Components = { popups }, Children = { new SceneObject("Mine") { Components = { scenePopup } } } });
        popups.Init();
        popups.PushNavigationItem(popups.GetPopupReference<AlertPopup>("Mine")!);
        popups.CloseAll();
        // Finding the same object again shows that the controller has kept its reference, and the
        // next check that the popup was not destroyed.
        Assert.Same(scenePopup, popups.GetPopupReference<AlertPopup>("Mine"));
        Assert.True(scenePopup.Alive());
    }

    [Fact]
    public void A_curtain_closes_and_opens_again_shortly_afterwards()
    {
        GameSetup.Register();
        var popups = new PopupNavigationController();
        _game.Spawn(Popups.Place(popups));
        var curtain = popups.GetPopup<CurtainObject>()!;
        var ended = 0;
        // Called at the end of each movement, so the count is 1 once the curtain is closed and 2
        // once it is open again.
        curtain._animationEndedCallback = () => ended++;
        popups.PushNavigationItem(curtain);
        curtain.EnterExitOnTime(1);
        _game.Run(0.7f);
        // After 0.7 s the left leaf is at 0, its closed position. After 1.9 s in total it is back
        // at -1900.
        Assert.Equal((1, 0f), (ended, Left()));
        _game.Run(1.2f);
        Assert.Equal((2, -1900f), (ended, Left()));

        // Reads the current position at each call, so both comparisons see the leaf where it is at
        // that moment.
        float Left() => curtain.Owner.Part("Leaves/Left").Transform.Position.X;
    }
}
