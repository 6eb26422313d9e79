namespace Fernhallow;

/// <summary>Loads the save with the first scene, so that nobody waits for it later. Its object goes when that is done.</summary>
public sealed class SaveManagerInitializator : Component
{
    protected override void OnCreated() => SaveManager.Initialize();

    protected override void OnStarted() => Owner.Destroy();
}
