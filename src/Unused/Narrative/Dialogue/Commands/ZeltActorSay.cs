using System.Globalization;
using System.Text.RegularExpressions;

namespace Fernhallow;

/// <summary>
/// Dialogue command for a line of an actor in a story scene. The actor moves to its place, takes its pose, and speaks. If the scene has no
/// such actor, only the text is shown.
/// </summary>
public sealed partial class ZeltActorSay : ZeltSay
{
    /// <summary>Name of the animation with which an actor appears.</summary>
    public const string ActorEnter = NActorActivityController.EnterState;

    /// <summary>Name of the animation with which an actor leaves.</summary>
    public const string ActorExit = "Move_Out";

    private static readonly ResetAtRestart _reset = new(static () => (LastStoryName, actorPositionSet) = ("", false));

    private static readonly Vector2 _offstage = new(100, 100);
    private static bool actorPositionSet; // whether the first actor has appeared

    private NActorActivityController? ctrl;

    public static event Action? onActorSay;

    public enum CallActorMode
    {
        ManualId,

        /// <summary>Mode in which the command shows only the text, without an actor.</summary>
        ByVariable,
    }

    public enum ActorAnimPlayType
    {
        ByTriggerName,
        ByStateName,
    }

    public enum PointerSide
    {
        none,
        left,
        right,
        center,
    }

    public static string LastStoryName { get; set; } = "";

    public CallActorMode ActorMode { get; set; }

    /// <summary>Variable with the number of the activity. It is only used if <see cref="ActorActivity"/> is empty.</summary>
    public FlowchartValue<int> ActorIdVariable { get; set; } = new();

    /// <summary>Name of the activity whose actor speaks.</summary>
    public string ActorActivity { get; set; } = "";
    public ActorAnimPlayType AnimType { get; set; } = ActorAnimPlayType.ByStateName;
    public string AnimationName { get; set; } = "";
    public string AnimationTrigger { get; set; } = "";
    public string FaceExpression { get; set; } = "";
    public string FaceExpressionTrigger { get; set; } = "";

    /// <summary>Name of an animation: <see cref="ActorEnter"/>, <see cref="ActorExit"/>, or empty for none.</summary>
    public string TransitionAnimation { get; set; } = "";
    public PointerSide TriggerFeeling { get; set; }
    public bool WaitForChange { get; set; } = true;
    public ScreenAlign TurnOrientation { get; set; } = ScreenAlign.None;
    public ScreenAlign PositionAlign { get; set; } = ScreenAlign.None;
    public float TextWaitTime { get; set; }

    /// <summary>Whether all other actors are hidden.</summary>
    public bool HideOther { get; set; }
    public bool EnableActor { get; set; } = true;
    public float[] ScaleOverride { get; set; } = [1, 1];
    public float[] PositionOffset { get; set; } = [0, 0];
    public bool UseScaleOverride { get; set; }
    public string CustomDialogName { get; set; } = "";

    /// <summary>Whether actor, pose and emotion are read from the columns "ActorID", "POSE" and "EMOTION" beside the text.</summary>
    public bool AutoFill { get; set; }

    /// <summary>Name of the speaker in the dialogue window, unless <see cref="UserNameVariable"/> contains one.</summary>
    public FlowchartValue<string> DefaultNameVariable { get; set; } = new();
    public FlowchartValue<string> UserNameVariable { get; set; } = new();

    public override string Summary => (AutoFill ? "Auto " : "") + base.Summary;

    protected override Color PlainColor => AutoFill ? Color.Hex("#6496A0") : base.PlainColor;

    protected override ZeltCharacter? Speaker => ctrl?.character ?? base.Speaker;

    public override void OnEnter()
    {
        var key = AutoFill ? Key().Match(StoryText).Groups[1].Value : "";
        ctrl = ActorMode == CallActorMode.ManualId ? FindActor(key) : null;
        if (ctrl != null) Direct(ctrl, key);
        Run(SayLater());
        onActorSay.Raise();
    }

    protected override void SetLocalSayDialog()
    {
        if (CustomDialogName.Length > 0) SetLocalSayDialog(CustomDialogName);
        else base.SetLocalSayDialog();
    }

    private static string Beside(string key, string column) => key.Length == 0 ? "" : Localization.GetCommand(key, column) ?? "";

    private NActorActivityController? FindActor(string key)
    {
        if (NSceneManager.CurrentScene is not { } scene) return null;
        var id = AutoFill && int.TryParse(Beside(key, "ActorID"), NumberStyles.None, CultureInfo.InvariantCulture, out var beside)
            && NActivityDatabase.GetActivityById(beside) != null ? beside
            : !AutoFill && ActorActivity.Length > 0 ? NActivityDatabase.IdOf(ActorActivity)
            : ActorIdVariable.Get(Flowchart);
        return scene.GetGeneratedActivityControllerById(id) as NActorActivityController;
    }

    private void Direct(NActorActivityController actor, string key)
    {
        var place = actor.Owner.Transform;
        actor.Owner.Active = EnableActor;
        if (TransitionAnimation.Length > 0)
            actor.DoFadeAnimation(TransitionAnimation, $"{Flowchart.Owner.Name}:{ParentBlock.Name}-CharacterEnter");
        var stage = NGameManager.StageController;
        if (PositionAlign != ScreenAlign.None && stage != null) place.WorldPosition = stage.GetStagePosition(PositionAlign);
        if (TurnOrientation is ScreenAlign.Left or ScreenAlign.Right)
            place.Scale = actor.OriginalScale * new Vector2(TurnOrientation == ScreenAlign.Left ? 1 : -1, 1);
        if (UseScaleOverride) place.Scale = new Vector2(ScaleOverride);
        else if (PositionAlign != ScreenAlign.None && stage != null)
        {
            var size = stage.GetStagePositionScale(PositionAlign);
            place.Scale = stage.IsPointUsingAbsoluteScale(PositionAlign) ? size : place.Scale * size;
        }
        place.WorldPosition += new Vector2(PositionOffset);
        if (!actorPositionSet && TransitionAnimation.Length > 0 && !TransitionAnimation.Contains("Out", StringComparison.Ordinal))
            Run(ComePosed(place));
        if (AnimType == ActorAnimPlayType.ByTriggerName)
        {
            if (AnimationTrigger.Length > 0) actor.TriggerAnimation(AnimationTrigger);
            if (FaceExpressionTrigger.Length > 0) actor.TriggerAnimation(FaceExpressionTrigger);
        }
        else
        {
            Play(actor, Beside(key, "POSE"), AnimationName);
            Play(actor, Beside(key, "EMOTION"), FaceExpression);
        }
        if (!HideOther) return;
        foreach (var other in NSceneManager.CurrentScene!.GeneratedActivityControllers)
        {
            if (other != actor && other is NActorActivityController && other.data.type == NActivityType.Actor) other.Owner.Active = false;
        }
    }

    /// <summary>Keeps the actor out of sight until it has its pose.</summary>
    private static IEnumerator<Wait> ComePosed(Transform place)
    {
        actorPositionSet = true;
        var seen = place.WorldPosition;
        place.WorldPosition += _offstage;
        yield return Wait.EndOfFrame;
        place.WorldPosition = seen;
    }

    private static void Play(NActorActivityController actor, string beside, string authored)
    {
        var state = beside.Length > 0 ? beside : authored;
        if (state.Length > 0) actor.PlayState(state);
    }

    private IEnumerator<Wait> SayLater()
    {
        if (SayDialog.ActiveSayDialog?.Owner.Name.Contains(Narrator, StringComparison.Ordinal) == true) yield return Wait.Seconds(0.5f);
        if (TextWaitTime > 0) yield return Wait.Seconds(TextWaitTime);
        base.OnEnter();
        if (WaitForChange)
        {
            yield return Wait.Frame;
            yield return Wait.Frame;
        }
        if (sayDialog is not ZeltSayDialog { Running: true } shown) yield break;
        shown.SetNameBackgroundColor(ctrl?.characterNarrativeColor);
        shown.SetDialogSide(TriggerFeeling.ToString());
        if (Name() is { Length: > 0 } name) shown.NameText?.Text = name;
    }

    private string? Name() => UserNameVariable.Get(Flowchart) is { Length: > 0 } own ? own : DefaultNameVariable.Get(Flowchart);

    [GeneratedRegex(@"{%([^{}%]*)%?}")]
    private static partial Regex Key();
}
