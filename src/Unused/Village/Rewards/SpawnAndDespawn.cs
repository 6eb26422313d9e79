/*
 * Keeps a tappable object at the owner's position by switching between two states: while
 * spawnedObject is set, the object waits for a tap; while it is null, OnFrame counts the timer
 * down and then calls Spawn.
 */
namespace Fernhallow;

/// <summary>Creates an object that disappears when the player taps it, and appears again after some seconds.</summary>
public sealed class SpawnAndDespawn : Component
{
    private float timer;

    public required Template objectToSpawn { get; init; }
    public FeedbackPlayer? spawnFeedback { get; init; }
    public FeedbackPlayer? tapFeedback { get; init; }
    public float respawnTime { get; init; } = 5;
    public SceneObject? spawnedObject { get; private set; }

    protected override void OnStarted() => Spawn();

    protected override void OnFrame()
    {
        // && skips the subtraction while an object exists, so with a respawnTime of 5 the
        // countdown takes 5 seconds from the tap, not from the end of the feedback.
        if (spawnedObject == null && (timer -= Time.Delta) <= 0) Spawn();
    }

    private void Spawn()
    {
        timer = respawnTime;
        spawnedObject = objectToSpawn.Instantiate(Owner.Transform.WorldPosition, parent: Owner);
        spawnedObject.Part<TapArea>().Tapped += _ => Vanish();
        spawnFeedback?.Play();
    }

    private void Vanish()
    {
        if (spawnedObject is not { } tapped) return;
        // Cleared before the delayed destruction, so that the countdown starts at once and a
        // repeated call returns above.
        spawnedObject = null;
        // The tap handler acts on spawnedObject, so a tap on the old object, which stays until the
        // feedback ends, could otherwise remove its successor.
        tapped.Part<TapArea>().Enabled = false;
        tapFeedback?.Play();
        tapped.Destroy(after: tapFeedback?.TotalDuration ?? 0);
    }
}
