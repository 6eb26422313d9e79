using System.Text.Json;

namespace Fernhallow;

/// <summary>Follows what is written about this device in the database, for as long as it is there.</summary>
internal sealed class DeviceSettings : Component
{
    internal const string Service = "database";
    private const float PollSeconds = 60;

    /// <summary>What may be set from outside; anything else could change a save or a child's age.</summary>
    private static readonly string[] _settable = ["PlayerSegment", "OfferGroup", "TestGroup"];

    /// <param name="json">Sections of texts, of which one is meant for this.</param>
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
                Log.Warning($"\"{key}\" can't be set from outside.");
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
            var ending = CancellationToken;
            var answer = Task.Run(() => HttpRequestCore.Send(new HttpRequestMessage(HttpMethod.Get, address), ending), ending);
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
