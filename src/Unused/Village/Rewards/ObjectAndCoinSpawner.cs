namespace Fernhallow;

/// <summary>
/// Creates an object that the player can tap, and a new one some seconds after the tap. A coin flies to the counter, but the player gets no
/// money.
/// </summary>
public sealed class ObjectAndCoinSpawner : Component
{
    public const string Coin = "moneda";

    public required Template objectToSpawn { get; init; }
    public FeedbackPlayer? spawnFeedback { get; init; }
    public FeedbackPlayer? touchFeedback { get; init; }
    public ParticlesUIManager? particlesManager { get; init; }
    public float spawnInterval { get; init; } = 5;
    public SceneObject? spawnedObject { get; private set; }

    protected override void OnStarted() => Run(Spawn());

    private IEnumerator<Wait> Spawn()
    {
        while (true)
        {
            yield return Wait.Seconds(spawnInterval);
            if (spawnedObject.Alive()) continue;
            spawnedObject = objectToSpawn.Instantiate(Owner.Transform.WorldPosition, parent: Owner);
            spawnedObject.Part<TapArea>().Tapped += _ => Touch(spawnedObject);
            spawnFeedback?.Play();
        }
    }

    private void Touch(SceneObject touched)
    {
        touchFeedback?.Play();
        if ((particlesManager ?? ParticlesUIManager.instance).OrNull() is { } screen)
        {
            var config = screen.CoinsConfig;
            config.SetSpawnPointFromObject(touched);
            if (ParticleUISpot.SpotsDictionary.GetValueOrDefault(ParticleUIKeys.INGAME_COINS_TARGET_SPOT_KEY) is { } counter)
                config.SetTargetPointFromCanvasPoint(counter);
            screen.SpawnParticles(Coin, 1, config);
        }
        touched.Destroy();
    }
}
