/*
 * Lets a few preferences be set from the database, and provides local defaults for remote
 * settings. InitializeDatabase starts Follow, which asks for this device's entry, waits 60 seconds
 * and asks again. A text that differs from the last good one goes to HandleValueChanged, which
 * stores permitted changes in Preferences and posts them as user properties.
 */
using System.Text.Json;

namespace Fernhallow.Online;

public sealed partial class FirebaseManager
{
    internal const string Database = "database";
    private const float Often = 60;

    /// <summary>What may be set from outside; anything else could change a save or a child's age.</summary>
    private static readonly string[] _settable = ["PlayerSegment", "OfferGroup", "TestGroup"];

    /// <summary>What a setting is as long as nobody has set it elsewhere.</summary>
    public IReadOnlyDictionary<string, object> RemoteDefaults { get; private set; } = new Dictionary<string, object>();

    /// <summary>Hears what is written about this device in the database.</summary>
    public void InitializeDatabase()
    {
        // Without an address nothing is followed, yet the database still counts as initialized.
        if (ServiceAddresses.IsSet(Database))
            Ask(ending => Follow($"{ServiceAddresses.Of(Database)}/Users/{App.DeviceId}.json", ending));
        DatabaseInitialized = true;
    }

    /// <param name="json">Sections of texts, of which one is meant for this.</param>
    internal void HandleValueChanged(string json, string? error = null)
    {
        if (error != null)
        {
            Log.Warning(error);
            return;
        }
        Dictionary<string, string?>? section;
        try
        {
            // {"Firebase":{"TestGroup":"B"}} sets TestGroup to B. A number in place of a text, in
            // whichever section, throws JsonException, so nothing of that answer is applied; a
            // JSON null or a missing section gives no entries.
            section = JsonSerializer.Deserialize<Dictionary<string, Dictionary<string, string?>>>(json)?.GetValueOrDefault("Firebase");
        }
        catch (JsonException)
        {
            return;
        }
        foreach (var (key, value) in section ?? [])
        {
            // Passing over equal values keeps a repeated answer from posting the same property
            // again.
            if (value == null || Preferences.GetText(key, " ") == value) continue;
            if (!_settable.Contains(key))
            {
                Log.Warning($"\"{key}\" can't be set from outside.");
                continue;
            }
            Preferences.Set(key, value);
            EventPost.SetUserProperty(key, value);
        }
    }

    private void InitializeRemoteConfig()
    {
        RemoteDefaults = new Dictionary<string, object>
        {
            ["config_test_string"] = "default local string", ["config_test_int"] = 1,
            ["config_test_float"] = 1.0, ["config_test_bool"] = false,
        };
        DebugLog("RemoteConfig configured and ready!");
        RemoteConfigInitialized = true;
    }

    private IEnumerator<Wait> Follow(string address, CancellationToken ending)
    {
        var last = "";
        while (true)
        {
            var answer = Task.Run(() => HttpRequestCore.Send(new HttpRequestMessage(HttpMethod.Get, address), ending), ending);
            yield return Wait.For(answer);
            if (answer.IsCompletedSuccessfully && answer.Result is var found && found.Text != last)
            {
                // Only a good answer is remembered, so after a failure the same good text isn't
                // handled twice.
                if (found.IsDone) last = found.Text;
                HandleValueChanged(found.Text, found.IsDone ? null : found.Error);
            }
            yield return Wait.RealSeconds(Often);
        }
    }
}
