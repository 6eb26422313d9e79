/*
 * Says a story line after optional waits and can switch its actor on or off first. OnEnter sets
 * the actor, starts SayLater and raises onActorSay; SayLater runs the base command once the waits
 * are over, then tells the dialog its side.
 */
namespace Fernhallow.Narrative;

/// <summary>A line of somebody who stands in a story scene; who stands in none says it all the same.</summary>
public sealed class ZeltActorSay : ZeltSay
{
    private static readonly ResetAtRestart _reset = new(static () => (onActorSay, LastStoryName) = (null, ""));

    public static event Action? onActorSay;

    public static string LastStoryName { get; set; } = "";

    public enum PointerSide
    {
        none,
        left,
        right,
        center,
    }

    /// <summary>The activity whose actor speaks.</summary>
    public string ActorActivity { get; set; } = "";
    public string AnimationName { get; set; } = "";
    public string FaceExpression { get; set; } = "";
    public PointerSide TriggerFeeling { get; set; }
    public float TextWaitTime { get; set; }
    public bool HideOther { get; set; }
    public bool EnableActor { get; set; } = true;
    public string CustomDialogName { get; set; } = "";

    public override void OnEnter()
    {
        // With no scene, or no such activity in it, the chain stops at null and the line is still
        // said. An unknown name is looked up as −1.
        NSceneManager.CurrentScene?.GetGeneratedActivityControllerById(NActivityDatabase.IdOf(ActorActivity))?.Active = EnableActor;
        Run(SayLater());
        onActorSay.Raise();
    }

    protected override void SetLocalSayDialog()
    {
        if (CustomDialogName.Length > 0) SetLocalSayDialog(CustomDialogName);
        else base.SetLocalSayDialog();
    }

    private IEnumerator<Wait> SayLater()
    {
        if (SayDialog.ActiveSayDialog?.Owner.Name.Contains(Narrator, StringComparison.Ordinal) == true) yield return Wait.Seconds(0.5f);
        if (TextWaitTime > 0) yield return Wait.Seconds(TextWaitTime);
        base.OnEnter();
        // The enum member's own name is passed as text, so renaming one changes what the dialog
        // receives.
        if (sayDialog is ZeltSayDialog shown) shown.SetDialogSide(TriggerFeeling.ToString());
    }
}
