/*
 * Puts the account window together in code and hands its parts to the components that run it.
 * Compose builds the sign-in and registration panels complete with their views, but the account
 * panel starts as an empty container that is filled once the controller exists. All three panels
 * start hidden and share the same area; AuthViewController later activates one of them. A single
 * BalloonPanel is shared by the controller, the offline pictures and the account view. The smaller
 * methods give fields, messages and buttons the same layout in each panel.
 */
namespace Fernhallow;

/// <summary>Builds the account window: an animated balloon on the left, and one of three panels on the right.</summary>
internal static class AccountWindow
{
    internal const string Id = "Account";

    /// <summary>
    /// Horizontal centres of the two columns, measured from the middle of the window, which is 1268
    /// wide. The right column reaches from 237 - 356 = -119 to 593, and the balloon, 440 wide, from
    /// -596 to -156, so they do not overlap.
    /// </summary>
    private const float Left = -376;
    private const float Right = 237;
    private const float PanelWidth = 712;

    internal static SceneObject Compose()
    {
        var balloon = new BalloonPanel();
        var (signIn, toRegister) = SignIn(balloon);
        var register = Register(balloon);
        // Created empty, because the controller needs this panel when it is constructed and the
        // account view in turn needs the controller. Account fills it below.
        var account = Ui.Container("Account", RectLayout.Fill()).Hidden();
        var controller = new AuthViewController
        { signInView = signIn, registerView = register, cloudDataView = account, Balloon = balloon };
        // Connected here because LoginView has no reference to the controller. RegisterView looks
        // up the controller itself.
        toRegister.Clicked += controller.SwitchToSignUpScreen;
        var view = Account(account, controller, balloon);
        // The controller and the account view must be on the same object as the MenuWindow: the
        // controller requires the window from its own object and refreshes the CloudDataView it
        // finds there. RegisterView searches its ancestors for the controller, so the panels must
        // stay below this object. The title is empty because each panel brings its own ribbon.
        return Ui.WindowCanvas(new MenuWindow { HoldsUnsavedWork = true }, Id, Ui.Window("", 1268, 786, Ui.GoBack,
            Ui.Container("Balloon", RectLayout.Center(440, 550, Left, 51)).With(balloon), signIn, register, account), order: 130)
            .With(controller, view);
    }

    private static (SceneObject Panel, Button ToRegister) SignIn(BalloonPanel balloon)
    {
        var email = Field("icon-mail", "Account_Email", 190, TextInputKind.Email);
        var password = Field("icon-lock", "Account_Password", 94, TextInputKind.Password);
        var letter = Ui.TextButton(Ui.Key("Account_Forgotten"), null, RectLayout.Center(346, 92, 53, -92), ButtonStyle.Secondary);
        var enter = Ui.TextButton(Ui.Key("Account_SignIn"), null, RectLayout.Center(326, 92, 430, -92));
        var google = ButtonWithIcon("icon-star", "Account_Google", 59, -293, 326, 90, ButtonStyle.Secondary);
        var guest = ButtonWithIcon("icon-paw", "Account_Guest", 415, -293, 326, 90, ButtonStyle.Secondary);
        // Grouped so that PollNetwork can hide the heading and both buttons at once while there is
        // no network. The button for e-mail and password is outside the group and stays visible.
        var others = Ui.Container("Other ways", RectLayout.Fill(),
            Ui.Text(Ui.Key("Account_Others"), RectLayout.Center(500, 40, Right, -203), 25), google, guest);
        var message = Message(4);
        foreach (var button in (SceneObject[])[enter, google, guest]) Spinner.AddTo(button);
        // Has the same place as the message, so only one of the two may show text. LoginView hides
        // this one when it shows an error, and clears the message when a mail was sent.
        var letterSent = Ui.Text(Ui.Key("Account_LetterSent"), RectLayout.Center(PanelWidth, 68, Right, 4), 24).Hidden();
        var another = Ui.TextButton(Ui.Key("Account_New"), null, RectLayout.Center(436, 90, Left, -316), ButtonStyle.Secondary);
        var offline = Offline(balloon, -258);
        var view = new LoginView
        {
            errorMessageTxt = message.Get<LocalizeZeltTextUI>()!, rrssButtons = others, Offline = offline,
            emailField = email.Get<InputField>()!,
            passwordField = password.Get<InputField>()!, loginButton = enter.Button(), loginAsGuestButton = guest.Button(),
            loginWithGoogleButton = google.Button(), recoverPassButton = letter.Button(),
            recoverPassTxt = letter.Part<LocalizeZeltTextUI>(),
            passMsg = letterSent,
        };
        return (Ui.Container("Sign in", RectLayout.Fill(), Ui.Ribbon(Ui.Key("Account_SignIn")), Intro("Account_WelcomeBack"),
            email, password, message,
            letterSent, letter, enter, others, offline, another).With(view).Hidden(), another.Button());
    }

    private static SceneObject Register(BalloonPanel balloon)
    {
        var name = Field("icon-account", "Account_Name", 173, TextInputKind.Any, limit: 30);
        var email = Field("icon-mail", "Account_Email", 67, TextInputKind.Email);
        var password = Field("icon-lock", "Account_NewPassword", -39, TextInputKind.Password);
        var create = Ui.TextButton(Ui.Key("Account_Create"), null, RectLayout.Center(436, 100, Right, -252));
        var back = Ui.TextButton(Ui.Key("Account_Have"), null, RectLayout.Center(436, 90, Left, -316), ButtonStyle.Secondary);
        Spinner.AddTo(create);
        var message = Message(-136);
        // At the same height as the create button, because the cloud takes the button's place
        // while there is no network.
        var offline = Offline(balloon, -252);
        var view = new RegisterView
        {
            errorMessageTxt = message.Get<LocalizeZeltTextUI>()!, rrssButtons = create, Offline = offline,
            displayNameField = name.Get<InputField>()!,
            emailField = email.Get<InputField>()!, passwordField = password.Get<InputField>()!, createAccountButton = create.Button(),
            backToLoginButton = back.Button(),
        };
        // The reason given for an account depends on whether an address is set for the GraphClient
        // service.
        var why = ServiceAddresses.IsSet(GraphClient.Service) ? "Account_Why" : "Account_WhyHere";
        return Ui.Container("Register", RectLayout.Fill(), Ui.Ribbon(Ui.Key("Account_New")), Intro(why),
            name, email, password, message, create,
            offline, back).With(view).Hidden();
    }

    /// <summary>
    /// Fills the given panel and returns its view without attaching it; Compose adds the view to
    /// the window.
    /// </summary>
    private static CloudDataView Account(
        SceneObject panel, AuthViewController controller, BalloonPanel balloon)
    {
        var user = Ui.Text("", RectLayout.Fill(left: 64, top: 4, right: 30, bottom: 10), 27, FontWeight.ExtraBold);
        var line = Ui.Container("User", RectLayout.Center(PanelWidth, 70, Right, 278), user,
            Ui.Image("icon-account", RectLayout.At(0, 0.5f, 70, 70, 0, 4)));
        line.Components.Add(new Image { Sprite = Sprites.Get("ui-counter") });
        // Lies inside the inset, so its x is 0 and not Right. With a height of 250 around -28 it
        // ends at 97, below the heading, which starts at 108. Five rows of 50 fill it.
        var values = Ui.Container("Values", RectLayout.Center(PanelWidth - 60, 250, 0, -28))
            .With(new GridLayout { CellSize = new Vector2(PanelWidth - 90, 50), Columns = 1, Align = new Vector2(0, 0.5f) });
        var upload = ButtonWithIcon("icon-cloud", "Cloud_Send", Right, -191, 466, 100, ButtonStyle.Primary);
        Spinner.AddTo(upload);
        var leave = Ui.TextButton(Ui.Key("Account_SignOut"), null, RectLayout.Center(342, 86, 52, -310), ButtonStyle.Secondary);
        var delete = ButtonWithIcon("icon-trash", "Cloud_Delete", 427, -310, 332, 86, ButtonStyle.Danger);
        var status = Ui.Text(Ui.Key("Cloud_Ready"), RectLayout.Center(440, 100, Left, -316), 25);
        panel.Holding(Ui.Ribbon(Ui.Key("Cloud_Title")), line, Ui.Inset(RectLayout.Center(PanelWidth, 330, Right, 47),
            Ui.Text(Ui.Key("Cloud_Now"), RectLayout.Center(600, 44, 0, 130), 30, FontWeight.ExtraBold), values),
            upload, leave, delete, status);
        return new CloudDataView
        {
            authViewController = controller, userID = user.Label(), logoutButton = leave.Button(),
            uploadSave = upload.Button(), deleteAccount = delete.Button(), content = values, Status = status.Get<LocalizeZeltTextUI>()!,
            Balloon = balloon,
        };
    }

    private static SceneObject Intro(string key) => Ui.Text(Ui.Key(key), RectLayout.Center(PanelWidth, 76, Right, 287), 27);

    private static SceneObject Message(float y)
    {
        // The text starts empty, and AccountPanel sets it through the LocalizeZeltTextUI added
        // here, which the callers fetch with Get.
        var message = Ui.Text("", RectLayout.Center(PanelWidth, 68, Right, y), 25).With(new LocalizeZeltTextUI());
        message.Label().Tint = Color.Hex("#A63A2C");
        return message;
    }

    private static SceneObject Field(string icon, string hint, float y, TextInputKind kind, int limit = 120)
    {
        // The callback ignores typing, because the views read the field's value only when they
        // need it.
        var field = Ui.Field(Ui.Key(hint), static _ => { }, RectLayout.Center(PanelWidth, 78, Right, y), kind, limit);
        // Keeps the text clear of the icon, which ends at 24 + 48 = 72 from the left edge.
        field.Part("View").Rect = RectLayout.Fill(86, 6, 22, 6);
        return field.Holding(Ui.Image(icon, RectLayout.At(0, 0.5f, 48, 48, 24, 3)));
    }

    private static SceneObject ButtonWithIcon(string icon, string words, float x, float y, float width, float height, ButtonStyle style)
    {
        var button = Ui.TextButton(Ui.Key(words), null, RectLayout.Center(width, height, x, y), style);
        // The icon ends at 20 + 50 = 70, so the words start at 76.
        button.Part("Words").Rect = RectLayout.Fill(left: 76, top: 8, right: 20, bottom: 26);
        return button.Holding(Ui.Image(icon, RectLayout.At(0, 0.5f, 50, 50, 20, 8)));
    }

    /// <summary>Builds the view without a network: rain on the balloon, and a sleeping cloud instead of the buttons.</summary>
    private static SceneObject Offline(BalloonPanel balloon, float y)
    {
        var clips = Resources.Load<AnimationMachine>("Animations/Rain");
        var cloud = Ui.Drawing("post-rain", RectLayout.Center(260, 150, Right, y)).With(new Animator { Machine = clips, Unscaled = true });
        // Hidden until PollNetwork finds no network. Activating it starts the rain through
        // RainWhileActive, and hiding it sets the balloon back to its waiting clip.
        return Ui.Container("Offline", RectLayout.Fill(), cloud).With(new RainWhileActive { Balloon = balloon }).Hidden();
    }
}
