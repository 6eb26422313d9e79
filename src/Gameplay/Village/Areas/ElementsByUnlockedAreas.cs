namespace Fernhallow;

/// <summary>Scene objects that are visible only while a certain number of areas is open.</summary>
public sealed record ElementsByUnlockedAreas(int unlockedCount, IReadOnlyList<SceneObject> elementsToActivate)
{
    public void SetElementsToActivate(bool activate)
    {
        foreach (var element in elementsToActivate) element.Active = activate;
    }
}
