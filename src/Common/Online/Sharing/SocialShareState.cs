namespace Fernhallow;

/// <summary>How the player answered the question where a picture shall go.</summary>
public enum ShareResult
{
    Cancelled,
    Shared,
}

/// <summary>Opens the sheet from which pictures go out into the world.</summary>
public static class SocialShareState
{
    public const string SOCIAL_SHARE_ENABLED_KEY = "SOCIAL_SHARE_ENABLED";

    private const string PictureFile = "Image.png";

    private static readonly ResetAtRestart _reset = new(static () => (_socialShareEnabled, canvasToDisable) = (null, null));

    private static bool? _socialShareEnabled;

    /// <summary>Off until somebody switches it on. The first look writes that down.</summary>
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

    /// <summary>Hidden when the sheet reports back.</summary>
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
    /// For programs that want a file. It is written from a copy, as whoever shares a picture may let go of it, and beside the game, which
    /// would stand still meanwhile.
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
            catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
            {
                Log.Warning($"{PictureFile} can't be written: {fault.Message}");
            }
            finally
            {
                copy.Release();
            }
        });
    }
}
