namespace Fernhallow;

/// <summary>What the player did with a picture in the <see cref="ShareSheet"/>.</summary>
public enum ShareResult
{
    Cancelled,
    Shared,
}

/// <summary>Opens the <see cref="ShareSheet"/> with a picture.</summary>
public static class SocialShareState
{
    public const string SOCIAL_SHARE_ENABLED_KEY = "SOCIAL_SHARE_ENABLED";

    private const string PictureFile = "Image.png";

    private static readonly ResetAtRestart _reset = new(static () => (_socialShareEnabled, canvasToDisable) = (null, null));

    private static bool? _socialShareEnabled;

    /// <summary>Whether sharing is enabled. The value is saved. It is false until it is set for the first time.</summary>
    public static bool socialShareEnabled
    {
        get
        {
            if (_socialShareEnabled is { } known) return known;
            if (!Preferences.Has(SOCIAL_SHARE_ENABLED_KEY)) Preferences.Set(SOCIAL_SHARE_ENABLED_KEY, 0);
            return (_socialShareEnabled = Preferences.GetInt(SOCIAL_SHARE_ENABLED_KEY) == 1).Value;
        }
        set
        {
            _socialShareEnabled = value;
            Preferences.Set(SOCIAL_SHARE_ENABLED_KEY, value ? 1 : 0);
        }
    }

    /// <summary>The part of the UI that is hidden when the player closes the <see cref="ShareSheet"/>. Null to hide nothing.</summary>
    public static Group? canvasToDisable { get; private set; }

    public static void ShareMedia(string message, Texture texture, Group? toDisable = null, Action<ShareResult>? resultCallback = null)
    {
        Log.Info("ShareMedia");
        canvasToDisable = toDisable;
        SaveForSharing(texture);
        Scenes.The<ShareSheet>()!.Open(message, texture, result =>
        {
            if (canvasToDisable.Alive()) (canvasToDisable.Opacity, canvasToDisable.Interactable) = (0, false);
            resultCallback?.Invoke(result);
        });
    }

    /// <summary>
    /// Saves the picture as a file for other programs. It is written from a copy, because the caller may release the picture. It is written
    /// on a background thread, so that the game doesn't stop meanwhile.
    /// </summary>
    private static void SaveForSharing(Texture texture)
    {
        if (texture.Copy() is not { } copy) return;
        var file = Path.Combine(App.TemporaryFolder, PictureFile);
        _ = Task.Run(() =>
        {
            try
            {
                AtomicFile.Write(file, copy.ToPng(), isPrivate: true);
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                Log.Warning($"{PictureFile} can't be written: {exception.Message}");
            }
            finally
            {
                copy.Release();
            }
        });
    }
}
