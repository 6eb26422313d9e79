namespace Fernhallow;

/// <summary>An actor of the background.</summary>
public sealed class NBackgroundActivityController : NActorActivityController
{
    public NBackgroundActivityData? BackgroundData => data as NBackgroundActivityData;
}
