namespace Fernhallow;

/// <summary>Window in which Willow, the owl, gives the player a tip.</summary>
public sealed class GameplayTipUI : MenuWindow
{
    /// <summary>Seconds for which taps are ignored after the window has opened. Such taps were probably meant for the village.</summary>
    private const float SecondsToSee = 1;

    public required Label MessageText { get; init; }
    public required DialogFigure Owl { get; init; }

    internal static SceneObject Compose()
    {
        var owl = DialogTemplates.Portrait(RectLayout.At(0.5f, 0, 472, 472, -270), looksLeft: false, isWhole: true);
        var words = Ui.Text("", RectLayout.Fill(30, 20, 30, 24), 29);
        var window = new GameplayTipUI { MessageText = words.Label(), Owl = owl.Get<DialogFigure>()! };
        return Ui.WindowCanvas(window, WindowIDs.GAMEPLAY_TIP_WINDOW_ID, Ui.Window(Ui.Key("Tip_Title"), 920, 460, Ui.GoBack,
            owl, Ui.Inset(RectLayout.Center(540, 220, 150, 34), words),
            Ui.TextButton(Ui.Key("Tip_Thanks"), Ui.GoBack, RectLayout.At(0.5f, 0, 340, 88, 150, 38))));
    }

    public override void Show(float animationTime, UITransitionType animationType, float showDelay, Action? OnComplete = null)
    {
        Owl.Show(NarrativeAssets.GetCharacter("Willow"));
        if (GameplayTipsManager.Instance is { } tips) MessageText.Text = Localization.Get((tips.Current ?? tips.gameplayTips[0]).text);
        Touches.LockInput(SecondsToSee);
        base.Show(animationTime, animationType, showDelay, OnComplete);
    }
}
