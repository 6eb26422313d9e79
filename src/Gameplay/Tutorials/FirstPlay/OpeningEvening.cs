namespace Fernhallow;

/// <summary>Switches off the lights of the houses one after another while the player reads the opening text.</summary>
internal sealed class OpeningEvening : Component
{
    public float SecondsToFirstLight { get; set; } = 3;
    public float SecondsBetweenLights { get; set; } = 0.6f;

    protected override void OnStarted()
    {
        foreach (var (i, house) in Owner.Part("Village").Children.Index())
            house.Part("Lamps").Get<Group>()!.FadeTo(0, 0.6f, SecondsToFirstLight + i * SecondsBetweenLights);
    }
}
