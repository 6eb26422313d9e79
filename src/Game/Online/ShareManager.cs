namespace Fernhallow.Online;

/// <summary>Hands pictures of the village to other programs.</summary>
[Seam("taking and sharing a picture")]
public sealed class ShareManager : Component
{
    public void ShareMediaCustomMessage(string text, Texture texture, int id) { }
}
