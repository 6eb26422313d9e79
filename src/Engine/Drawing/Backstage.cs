namespace Fernhallow.Engine;

/// <summary>Hides its object and all below it from every camera but those that have it as their <see cref="Camera.Subject"/>.</summary>
public sealed class Backstage : Component, IDrawsBelow
{
    protected override void OnEnabled() => SortingGroup.RehomeBelow(Owner);

    protected override void OnDisabled()
    {
        if (Owner.ActiveInScene) SortingGroup.RehomeBelow(Owner);
    }
}
