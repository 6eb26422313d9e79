namespace Fernhallow.Engine;

/// <summary>
/// Hides its object and all descendants from every camera, except from those that show the object as their <see cref="Camera.Subject"/>.
/// </summary>
public sealed class IsolatedRendering : Component, IDrawsChildren
{
    protected override void OnEnabled() => SortingGroup.UpdateDrawListsBelow(Owner);

    protected override void OnDisabled()
    {
        if (Owner.ActiveInScene) SortingGroup.UpdateDrawListsBelow(Owner);
    }
}
