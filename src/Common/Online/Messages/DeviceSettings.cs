using System.Text.Json;

namespace Fernhallow;

/// <summary>
/// Reads the values that the online database has for this device. It checks them every minute, as long as the component exists.
/// </summary>
internal sealed class DeviceSettings : Component
{
    internal const string Service = "database";
    private const float PollSeconds = 60;

    /// <summary>
    /// The preferences that can be changed remotely. A change of any other preference could damage a save or falsify a child's age.
    /// </summary>
    private static readonly string[] _settable = ["PlayerSegment", "OfferGroup", "TestGroup"];

    /// <param name="json">Sections with values. Only the section "Firebase" is used.</param>
    internal static void HandleValueChanged(string json, string? error = null)
    {
        if (error != null)
        {
            Log.Warning(error);
            return;
        }
        Dictionary<string, string?>? section;
        try
        {
            section = JsonSerializer.Deserialize<Dictionary<string, Dictionary<string, string?>>>(json)?.GetValueOrDefault("Firebase");
        }
        catch (JsonException)
        {
            return;
        }
        foreach (var (key, value) in section ?? [])
        {
            if (value == null || Preferences.GetText(key, " ") == value) continue;
            if (!_settable.Contains(key))
            {
                Log.Warning($"The setting \"{key}\" can't be changed remotely.");
                continue;
            }
            Preferences.Set(key, value);
            AnalyticsSender.SetUserProperty(key, value);
        }
    }

    protected override void OnCreated()
    {
        if (ServiceAddresses.IsSet(Service)) Run(Follow($"{ServiceAddresses.Of(Service)}/Users/{App.DeviceId}.json"));
    }

    private IEnumerator<Wait> Follow(string address)
    {
        var last = "";
        while (true)
        {
            var cancellation = CancellationToken;
            var answer = Task.Run(() => HttpRequestCore.Send(new HttpRequestMessage(HttpMethod.Get, address), cancellation), cancellation);
            yield return Wait.For(answer);
            if (answer.IsCompletedSuccessfully && answer.Result is var found && found.Text != last)
            {
                if (found.IsDone) last = found.Text;
                HandleValueChanged(found.Text, found.IsDone ? null : found.Error);
            }
            yield return Wait.RealSeconds(PollSeconds);
        }
    }
}
