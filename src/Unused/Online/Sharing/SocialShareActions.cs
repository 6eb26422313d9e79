/*
 * Keeps the latest message and texture, and passes them to SocialShareState. TryShareMedia
 * replaces both and shares at once, while ShareMedia repeats the last share.
 */
namespace Fernhallow;

/// <summary>Stores the text and the picture that were shared last, so that the player can share them again.</summary>
public sealed class SocialShareActions : Component
{
    public static SocialShareActions? instance => Scenes.The<SocialShareActions>();

    public IReadOnlyList<SceneObject> ShareObjects { get; init; } = [];
    public IReadOnlyList<SceneObject> DisableShareObjects { get; init; } = [];
    public string messageHolder { get; private set; } = "";
    public Texture? textureHolder { get; private set; }

    public void TryShareMedia(string caption, string message, Texture texture)
    {
        Log.Info("TryShareMedia");
        (messageHolder, textureHolder) = (message, texture);
        ShareMedia();
    }

    public void ShareMedia()
    {
        // Before the first TryShareMedia there is no texture, and the call does nothing.
        if (textureHolder != null) SocialShareState.ShareMedia(messageHolder, textureHolder);
    }

    /// <summary>
    /// Swaps the two groups of objects. An object in both lists ends up hidden, because the hiding
    /// loop runs last.
    /// </summary>
    public void BFDScreenCallBack(Texture screen)
    {
        foreach (var shown in DisableShareObjects) shown.Active = true;
        foreach (var hidden in ShareObjects) hidden.Active = false;
    }
}
