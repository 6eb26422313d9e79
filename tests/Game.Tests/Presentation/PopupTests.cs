/*
 * Opens each listed popup in both languages, checks that its texts fit, and closes it with its own
 * cancel button. A PopupNavigationController is placed in the scene, and popups are pushed to it
 * and popped from it one at a time.
 */
using Fernhallow.Presentation;

namespace Fernhallow.Game.Tests;

public sealed class PopupTests : IDisposable
{
    private readonly HeadlessGame _game = new();

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData("en")]
    [InlineData("es")]
    public void Every_popup_opens_shows_whole_words_and_closes(string language)
    {
        GameSetup.Register();
        Localization.Instance.SelectLanguage(language);
        var popups = new PopupNavigationController();
        _game.Spawn(Popups.Place(popups));
        foreach (var name in (string[])["AppExitPopup", "GDPR_OptOut", "CCPA_OptOut"])
        {
            var popup = popups.GetPopup<ConfirmationPopup>(name)!;
            // OnCancelButton below closes the popup through this; it has to be set for each popup.
            popup.SetOnCancel(popups.PopNavigationItem);
            popups.PushNavigationItem(popup);
            _game.Run(0.5f);
            Assert.True(popup.CanvasGroup!.Interactable);
            Assert.All(popup.Owner.GetBelow<Label>(), label =>
            {
                Assert.False(label.IsCutOff, $"{name}: {label.Text}");
                Assert.DoesNotContain("[", label.Text);
            });
            // Pictures are saved only if PICTURES names a folder; the checks do not depend on it.
            if (Environment.GetEnvironmentVariable("PICTURES") is { } folder) _game.SavePicture(Path.Combine(folder, $"{name}-{language}.png"));
            popup.OnCancelButton();
            _game.Run(0.5f);
            // Closing must destroy the popup as well as take it off the controller.
            Assert.False(popup.Alive());
            Assert.False(popups.IsAnyPopupOpen());
        }
    }
}
