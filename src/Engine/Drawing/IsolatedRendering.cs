namespace Fernhallow.Engine;

/// <summary>Hides its object and all below it from every camera but those that have it as their <see cref="Camera.Subject"/>.</summary>
public sealed class IsolatedRendering : Component, IDrawsChildren
{
    protected override void OnEnabled() => SortingGroup.UpdateDrawListsBelow(Owner);

    protected override void OnDisabled()
    {
        if (Owner.ActiveInScene) SortingGroup.UpdateDrawListsBelow(Owner);
    }
}
