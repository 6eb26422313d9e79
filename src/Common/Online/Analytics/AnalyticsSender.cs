using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Fernhallow;

/// <summary>
/// Sends analytics events to their service, many at a time and on a background thread. Events that are left when the game ends are sent
/// after the next start. If the service has no address, all events are dropped.
/// </summary>
internal static class AnalyticsSender
{
    private const string Service = "events";
    private const int MaxQueuedEvents = 1000;
    private const int BatchSize = 50;

    private static readonly TimeSpan _sendInterval = TimeSpan.FromSeconds(10);
    private static readonly JsonSerializerOptions _json = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };
    private static readonly Lock _gate = new();

    private static readonly ResetAtRestart _reset = new(static () =>
    {
        lock (_gate) (_queue, _inFlight, _isClosed, _lastSent) = ([], [], false, default);
    });

    private static List<string> _queue = [];
    private static string[] _inFlight = [];
    private static bool _isClosed;
    private static DateTimeOffset _lastSent;

    /// <summary>Whether the service has an address.</summary>
    internal static bool IsOn => ServiceAddresses.IsSet(Service);

    private static string QueueFile => Path.Combine(App.PersistentFolder, "events.json");

    internal static void Log(string name, IReadOnlyList<(string Name, object Value)> parameters)
    {
        if (!IsOn) return;
        var values = new Dictionary<string, object>();
        foreach (var (key, value) in parameters) values[key] = value;
        Add(new { @event = name, parameters = values });
    }

    internal static void SetUserProperty(string property, string value)
    {
        if (IsOn) Add(new { property, value });
    }

    internal static void SetUserId(string user) => SetUserProperty("user_id", user);

    internal static void SetSessionTimeout(TimeSpan length) => SetUserProperty("session_timeout", NumberText.Of(length.TotalSeconds));

    /// <summary>Loads the events that the last session couldn't send.</summary>
    internal static void Open()
    {
        if (IsOn && PrivateFile.TryRead<string[]>(QueueFile, out var savedEvents) && savedEvents != null)
        {
            lock (_gate) _queue.InsertRange(0, savedEvents);
        }
        WriteQueueFile([]);
    }

    /// <summary>
    /// Saves all events for the next start. It is called when the game ends, because the game doesn't wait for an answer then.
    /// </summary>
    internal static void Close()
    {
        _isClosed = true;
        if (CCPA.isMinor()) Clear();
        else SaveQueue();
    }

    /// <summary>Deletes all events that are waiting. It is called when the player has opted out.</summary>
    internal static void Clear()
    {
        lock (_gate) (_queue, _inFlight) = ([], []);
        WriteQueueFile([]);
    }

    /// <summary>Sends the waiting events every ten seconds, as long as the game runs.</summary>
    internal static IEnumerator<Wait> SendPeriodically()
    {
        while (IsOn)
        {
            yield return Wait.RealSeconds((float)_sendInterval.TotalSeconds);
            Send(now: true);
        }
    }

    /// <summary>Sends the waiting events, if there are enough of them or the last ones were sent some time ago.</summary>
    /// <param name="now">True to send all events at once, for example when the game's window loses the focus.</param>
    internal static void Send(bool now = false)
    {
        if (CCPA.isMinor())
        {
            Clear();
            return;
        }
        string[] lines;
        List<string> queue;
        lock (_gate)
        {
            if (_inFlight.Length > 0 || _queue.Count == 0) return;
            if (!now && _queue.Count < BatchSize && Time.Device.GetUtcNow() - _lastSent < _sendInterval) return;
            (lines, queue) = ([.. _queue], _queue);
            queue.Clear();
            (_inFlight, _lastSent) = (lines, Time.Device.GetUtcNow());
        }
        var address = ServiceAddresses.Of(Service);
        _ = Task.Run(async () =>
        {
            var request = new HttpRequestMessage(HttpMethod.Post, address)
            { Content = new StringContent(string.Join('\n', lines), Encoding.UTF8, "application/x-ndjson") };
            var answer = await HttpRequestCore.Send(request, CancellationToken.None).ConfigureAwait(false);
            lock (_gate)
            {
                if (queue != _queue) return; // the game has restarted, or the player has opted out
                _inFlight = [];
                if (answer.Status is 0 or >= 500) _queue.InsertRange(0, lines); // sent again later
                if (_queue.Count > MaxQueuedEvents) _queue.RemoveRange(0, _queue.Count - MaxQueuedEvents);
                if (_isClosed) SaveQueue();
            }
        });
    }

    private static void Add(object line)
    {
        lock (_gate) _queue.Add(JsonSerializer.Serialize(line, _json));
        if (_isClosed) SaveQueue();
        else Send();
    }

    private static void SaveQueue()
    {
        lock (_gate) WriteQueueFile([.. _inFlight.Concat(_queue).TakeLast(MaxQueuedEvents)]);
    }

    private static void WriteQueueFile(string[] lines)
    {
        try
        {
            if (lines.Length > 0) PrivateFile.Write(QueueFile, lines);
            else PrivateFile.Delete(QueueFile);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Engine.Log.Warning($"Events can't be saved: {exception.GetType().Name}");
        }
    }
}
