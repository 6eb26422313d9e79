/*
 * Sets objects active or inactive. The overloads with a parameter act on the given target, the
 * others on goToHideOnEscape.
 */
namespace Fernhallow;

/// <summary>Hides an object when the player presses the back key.</summary>
public sealed class HideShowGO : Component
{
    public SceneObject? goToHideOnEscape { get; set; }

    public void HideGo(SceneObject target) => target.Active = false;

    public void ShowGO(SceneObject target) => target.Active = true;

    public void HideGo()
    {
        if (goToHideOnEscape.Alive()) goToHideOnEscape.Active = false;
    }

    public void ShowGO()
    {
        if (goToHideOnEscape.Alive()) goToHideOnEscape.Active = true;
    }

    protected override void OnFrame()
    {
        // Escape only hides the object. Showing it again takes a call of ShowGO.
        if (Keys.WentDown(Key.Escape)) HideGo();
    }
}
