using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Fernhallow;

/// <summary>
/// Takes counted events to their service, many at a time and on another thread. What is left when the game ends waits for the next start.
/// Without an address they are forgotten at once.
/// </summary>
internal static class EventPost
{
    private const string Service = "events";
    private const int Most = 1000;
    private const int Enough = 50;

    private static readonly TimeSpan _often = TimeSpan.FromSeconds(10);
    private static readonly JsonSerializerOptions _json = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };
    private static readonly Lock _gate = new();

    private static readonly ResetAtRestart _reset = new(static () =>
    {
        lock (_gate) (_lines, _onTheWay, _isClosed, _sent) = ([], [], false, default);
    });

    private static List<string> _lines = [];
    private static string[] _onTheWay = [];
    private static bool _isClosed;
    private static DateTimeOffset _sent;

    /// <summary>Somebody counts them.</summary>
    internal static bool IsOn => ServiceAddresses.IsSet(Service);

    private static string Kept => Path.Combine(App.PersistentFolder, "events.json");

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
        if (IsOn && PrivateFile.TryRead<string[]>(Kept, out var kept) && kept != null)
        {
            lock (_gate) _lines.InsertRange(0, kept);
        }
        Keep([]);
    }

    /// <summary>The game ends and waits for no answer: from now on everything is kept for the next start.</summary>
    internal static void Close()
    {
        _isClosed = true;
        if (CCPA.isMinor()) Forget();
        else KeepRest();
    }

    /// <summary>Nothing more is told about a player who has said no, not even what was noted before.</summary>
    internal static void Forget()
    {
        lock (_gate) (_lines, _onTheWay) = ([], []);
        Keep([]);
    }

    /// <summary>Goes on for as long as the game runs.</summary>
    internal static IEnumerator<Wait> SendNowAndThen()
    {
        while (IsOn)
        {
            yield return Wait.RealSeconds((float)_often.TotalSeconds);
            Send(now: true);
        }
    }

    /// <summary>Sends what is there, now and then; all of it when the player looks away.</summary>
    internal static void Send(bool now = false)
    {
        if (CCPA.isMinor())
        {
            Forget();
            return;
        }
        string[] lines;
        List<string> queue;
        lock (_gate)
        {
            if (_onTheWay.Length > 0 || _lines.Count == 0) return;
            if (!now && _lines.Count < Enough && Time.Device.GetUtcNow() - _sent < _often) return;
            (lines, queue) = ([.. _lines], _lines);
            queue.Clear();
            (_onTheWay, _sent) = (lines, Time.Device.GetUtcNow());
        }
        var address = ServiceAddresses.Of(Service);
        _ = Task.Run(async () =>
        {
            var request = new HttpRequestMessage(HttpMethod.Post, address)
            { Content = new StringContent(string.Join('\n', lines), Encoding.UTF8, "application/x-ndjson") };
            var answer = await HttpRequestCore.Send(request, CancellationToken.None).ConfigureAwait(false);
            lock (_gate)
            {
                if (queue != _lines) return; // the game has begun anew, or the player has said no
                _onTheWay = [];
                if (answer.Status is 0 or >= 500) _lines.InsertRange(0, lines); // another time
                if (_lines.Count > Most) _lines.RemoveRange(0, _lines.Count - Most);
                if (_isClosed) KeepRest();
            }
        });
    }

    private static void Add(object line)
    {
        lock (_gate) _lines.Add(JsonSerializer.Serialize(line, _json));
        if (_isClosed) KeepRest();
        else Send();
    }

    private static void KeepRest()
    {
        lock (_gate) Keep([.. _onTheWay.Concat(_lines).TakeLast(Most)]);
    }

    private static void Keep(string[] lines)
    {
        try
        {
            if (lines.Length > 0) PrivateFile.Write(Kept, lines);
            else PrivateFile.Delete(Kept);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Engine.Log.Warning($"Events can't be kept: {fault.GetType().Name}");
        }
    }
}
