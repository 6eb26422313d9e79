namespace Fernhallow;

/// <summary>Builds the popups that can appear in every scene. Features can add more. A popup is opened by its name.</summary>
internal static class Popups
{
    private const int Order = 800;

    internal static void Register()
    {
        Add("AlertPopup", static () => Alert(new AlertPopup()));
        Add("NotificationPopup", Notification);
        Add("ConfirmationPopup", static () => Confirm(" ", "", Ui.Key("GenericNo"), Ui.Key("GenericYes")));
        Add("ModalPopup", Modal);
        Add("CurtainObject", Curtain.Compose);
    }

    /// <param name="name">Name of the popup. The last popup that the player saw, and the time spent on it, are saved under this
    /// name.</param>
    internal static void Add(string name, Func<SceneObject> compose) =>
        Resources.Register(new Template("Popups/" + name, () => compose().Named(name)));

    /// <summary>Builds the canvas on which popups appear.</summary>
    internal static SceneObject Place(PopupNavigationController popups) => Ui.Canvas("Popups", Order).With(popups);

    /// <summary>Builds a question with two answers.</summary>
    internal static SceneObject Confirm(
        UiText title, UiText text, UiText no, UiText yes, ButtonStyle style = ButtonStyle.Primary, SceneObject? picture = null)
    {
        // If the button "yes" is red, the harmless answer "no" is green.
        var cancel = Button(no, style == ButtonStyle.Danger ? ButtonStyle.Primary : ButtonStyle.Secondary);
        var accept = Button(yes, style);
        var window = picture == null
            ? Ui.Question(title, text, null, cancel, accept)
            : Ui.Question(picture, title, text, null, cancel, accept);
        var popup = new ConfirmationPopup
        {
            _acceptButton = accept.Button(),
            _cancelButton = cancel.Button(),
            acceptTitle = accept.Label(),
            cancelTitle = cancel.Label(),
            title = window.Part("Panel/Ribbon").Label(),
            message = window.Part("Panel/Text").Label(),
        };
        return Popup(popup, window);
    }

    internal static SceneObject Button(UiText words, ButtonStyle style) => Ui.TextButton(words, null, RectLayout.Center(220, 92), style);

    /// <summary>Makes a window into a popup, with the animation for opening and closing.</summary>
    internal static SceneObject Popup(NavigationItem popup, SceneObject window) =>
        window.With(popup, new Animator { Machine = Resources.Load<AnimationMachine>("Animations/Popup") });

    /// <summary>Builds a message with one button. The caller sets the title and the text when the popup is opened.</summary>
    private static SceneObject Alert(AlertPopup popup)
    {
        var (window, ok) = Message();
        popup._acceptButton = ok.Button();
        popup.acceptTitle = ok.Label();
        popup.title = window.Part("Panel/Ribbon").Label();
        popup.message = window.Part("Panel/Text").Label();
        return Popup(popup, window);
    }

    /// <inheritdoc cref="Alert"/>
    internal static SceneObject Modal()
    {
        var (window, ok) = Message();
        return Popup(new ModalPopup
        {
            _acceptButton = ok.Button(),
            _title = window.Part("Panel/Ribbon").Label(),
            _message = window.Part("Panel/Text").Label(),
        }, window);
    }

    private static SceneObject Notification()
    {
        var popup = new NotificationPopup { BesideIcon = RectLayout.Fill(220, 110, 90, 170) };
        var window = Alert(popup);
        var icon = Ui.Image(default(Sprite), RectLayout.At(0, 0.5f, 130, 130, 66, 32));
        popup.iconRenderer = icon.Get<Image>();
        window.Part("Panel").Children.Add(icon);
        return window;
    }

    private static (SceneObject Window, SceneObject Ok) Message()
    {
        var ok = Button(Ui.Key("GenericOk"), ButtonStyle.Primary);
        var window = Ui.Question(" ", "", null, ok);
        window.Part("Panel").Components.Add(new HideRibbonWithoutTitle());
        return (window, ok);
    }

    /// <summary>Builds the owl that looks over the upper edge of a message without a title.</summary>
    private static SceneObject Messenger()
    {
        var upperEdge = new Vector2(0.5f, 1);
        return Ui.Container("Messenger", new RectLayout(upperEdge, upperEdge, new Vector2(0.5f, 0), default, new Vector2(280, 156)),
            Ui.Image("icon-figure-owl", RectLayout.At(0.5f, 1, 270, 213))).With(new Mask());
    }

    /// <summary>Replaces the ribbon with an owl, if a message has no title.</summary>
    private sealed class HideRibbonWithoutTitle : Component
    {
        protected override void OnStarted()
        {
            var ribbon = Owner.Part("Ribbon");
            ribbon.Active = !string.IsNullOrWhiteSpace(ribbon.Label().Text);
            if (!ribbon.Active) Owner.Children.Add(Messenger());
        }
    }
}
