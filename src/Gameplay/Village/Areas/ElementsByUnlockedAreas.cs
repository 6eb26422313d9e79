namespace Fernhallow;

/// <summary>Scene objects that show only while exactly so many areas are open.</summary>
public sealed record ElementsByUnlockedAreas(int unlockedCount, IReadOnlyList<SceneObject> elementsToActivate)
{
    public void SetElementsToActivate(bool activate)
    {
        foreach (var element in elementsToActivate) element.Active = activate;
    }
}
