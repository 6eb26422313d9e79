namespace Fernhallow;

/// <summary>Settings of a picture for the start of the game.</summary>
public sealed class SplashImageData : DataAsset
{
    public Sprite? gameSplashSprite { get; init; }
    public bool adjustImage { get; init; }
    public bool sceneAsImage { get; init; }
}
