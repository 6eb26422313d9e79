/*
 * Composes a page whose button sends particles from the middle of the page to a coin picture.
 * OnCreated makes sure that a pool for particleKey exists, and SpawnBunchOfParticles then asks the
 * ParticleManager for particles under the same key. The particles get their target by name, so the
 * picture and the particle must both use Counter.
 */
namespace Fernhallow;

/// <summary>Test page that lets particles fly to a counter.</summary>
public sealed class ParticleManagerTest : Component
{
    private const string Counter = "Particles fly here";

    public string particleKey { get; init; } = "TestParticle";
    public int particleAmount { get; init; } = 1;
    public Sprite? particleSprite { get; init; }
    public required SceneObject spawnPositionReference { get; init; }

    internal static SceneObject Compose()
    {
        var test = new ParticleManagerTest
        {
            particleAmount = 5, particleSprite = Sprites.Get("icon-gem"),
            spawnPositionReference = Ui.Container("Start", RectLayout.Center(0, 0)),
        };
        return Ui.Container(nameof(ParticleManagerTest), RectLayout.Fill(), test.spawnPositionReference,
            DevUi.OperationButtons(RectLayout.Fill(), ("SpawnBunchOfParticles", test.SpawnBunchOfParticles)),
            Ui.Image("icon-coin", RectLayout.At(1, 1, 80, 80)).Named(Counter)).With(test);
    }

    /// <summary>
    /// Uses the ParticleManager that exists already, and adds one to this page's object only if
    /// there is none.
    /// </summary>
    public void SpawnBunchOfParticles() => (ParticleManager.instance.OrNull() ?? Owner.Add<ParticleManager>()).SpawnBunchOfUIParticles(
        particleAmount, particleKey, Start(), () => Log.Info("OnStartParticleAnimation of key: " + particleKey),
        () => Log.Info("OnCompleteParticleAnimation of key: " + particleKey), particleSprite);

    /// <summary>Start position of the particles, converted from the screen to the world.</summary>
    private Vector2 Start() => Camera.Main!.ToWorld(spawnPositionReference.Transform.ToScreen(Vector2.Zero));

    protected override void OnCreated()
    {
        var pools = PoolManager.Instance;
        // The check keeps a second page with the same key from creating the pool again.
        if (!pools.Pools.ContainsKey(particleKey)) pools.CreatePrefabPool(new Template("Pools/" + particleKey, Particle), 1, particleKey);
    }

    private SceneObject Particle()
    {
        var image = new Image { KeepAspect = true, TakesTouches = false };
        return new SceneObject(particleKey)
        {
            Rect = RectLayout.Center(64, 64),
            Components = { image, new ParticleUILegacy { poolKeyName = particleKey, targetName = Counter, particleImage = image } },
        };
    }
}
