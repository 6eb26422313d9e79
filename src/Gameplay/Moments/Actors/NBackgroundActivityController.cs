namespace Fernhallow;

/// <summary>Actor in the background of a scene.</summary>
public sealed class NBackgroundActivityController : NActorActivityController
{
    public NBackgroundActivityData? BackgroundData => data as NBackgroundActivityData;
}
