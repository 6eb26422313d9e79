namespace Fernhallow;

/// <summary>Loads the save in the first scene, so that the first access causes no delay later. Then its object is destroyed.</summary>
public sealed class SaveManagerInitializator : Component
{
    protected override void OnCreated() => SaveManager.Initialize();

    protected override void OnStarted() => Owner.Destroy();
}
