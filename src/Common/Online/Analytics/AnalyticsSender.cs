using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Fernhallow;

/// <summary>
/// Takes counted events to their service, many at a time and on another thread. What is left when the game ends waits for the next start.
/// Without an address they are forgotten at once.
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

    /// <summary>Somebody counts them.</summary>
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

    /// <summary>Takes up what the last game has left.</summary>
    internal static void Open()
    {
        if (IsOn && PrivateFile.TryRead<string[]>(QueueFile, out var kept) && kept != null)
        {
            lock (_gate) _queue.InsertRange(0, kept);
        }
        WriteQueueFile([]);
    }

    /// <summary>The game ends and waits for no answer: from now on everything is kept for the next start.</summary>
    internal static void Close()
    {
        _isClosed = true;
        if (CCPA.isMinor()) Clear();
        else SaveQueue();
    }

    /// <summary>Nothing more is told about a player who has said no, not even what was noted before.</summary>
    internal static void Clear()
    {
        lock (_gate) (_queue, _inFlight) = ([], []);
        WriteQueueFile([]);
    }

    /// <summary>Goes on for as long as the game runs.</summary>
    internal static IEnumerator<Wait> SendPeriodically()
    {
        while (IsOn)
        {
            yield return Wait.RealSeconds((float)_sendInterval.TotalSeconds);
            Send(now: true);
        }
    }

    /// <summary>Sends what is there, now and then; all of it when the player looks away.</summary>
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
                if (queue != _queue) return; // the game has begun anew, or the player has said no
                _inFlight = [];
                if (answer.Status is 0 or >= 500) _queue.InsertRange(0, lines); // another time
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
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Engine.Log.Warning($"Events can't be kept: {fault.GetType().Name}");
        }
    }
}
