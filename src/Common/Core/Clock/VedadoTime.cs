using System.Buffers.Binary;
using System.Net.Sockets;

namespace Fernhallow;

/// <summary>
/// The clock on which <see cref="NTimeManager"/> is based: the device's local time, unless a network time or a simulated time is set.
/// </summary>
public static class VedadoTime
{
    private static readonly DateTime _networkEpoch = new(1900, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    private static DateTime cachedTime;
    private static float tryInitTimer;
    private static int failNum;

    private static readonly ResetAtRestart _reset = new(() =>
    {
        cachedTime = simulatedVedadoTime = default;
        tryInitTimer = failNum = 0;
        simulatedTime = isInitialized = false;
    });

    public static bool simulatedTime { get; set; }

    public static DateTime simulatedVedadoTime { get; set; }

    /// <summary>Whether a network time is known.</summary>
    public static bool isInitialized { get; private set; }

    /// <summary>
    /// Address of one of the two time servers. If a request to one server fails, the next request goes to the other server. Only
    /// <see cref="Init"/> and <see cref="UpdateCache"/> send requests.
    /// </summary>
    public static string PoolServer { get; set; } = "pool.ntp.example";

    /// <inheritdoc cref="PoolServer"/>
    public static string SecondServer { get; set; } = "time.ntp.example";

    public static DateTime Now => simulatedTime ? simulatedVedadoTime : CurrentTime();

    /// <summary>Number of the current day, counted as in spreadsheets.</summary>
    public static int Today => DayNumber(CurrentTime());

    /// <summary>Number of the current day. The day begins at eight in the morning.</summary>
    public static int Day => DayNumber(Now) - (Now.Hour < 8 ? 1 : 0);

    public static DateTime CurrentTime() => isInitialized ? cachedTime : Time.Device.GetLocalNow().DateTime;

    public static void SetSimulatedTime(DateTime simTime) => (simulatedVedadoTime, simulatedTime) = (simTime, true);

    public static void Init()
    {
        var answer = failNum % 2 == 1 ? NtpTime() : GoogleTime();
        isInitialized = answer != -1;
        cachedTime = isInitialized
            ? TimeZoneInfo.ConvertTimeFromUtc(_networkEpoch.AddMilliseconds(answer), Time.Device.LocalTimeZone)
            : Time.Device.GetLocalNow().DateTime;
        if (isInitialized) Log.Info("Time pulled from the internet!");
    }

    public static double NtpTime() => NetTime(PoolServer);

    public static double GoogleTime() => NetTime(SecondServer);

    /// <returns>Milliseconds since 1900, or -1 if the server can't be reached.</returns>
    public static double NetTime(string server)
    {
        try
        {
            using var client = new UdpClient(server, 123);
            client.Client.ReceiveTimeout = 1000;
            var question = new byte[48];
            question[0] = 0x1B; // protocol version 3, sent by a client
            client.Send(question);
            System.Net.IPEndPoint? from = null;
            var answer = client.Receive(ref from);
            var time = ReadTime(answer);
            Log.Info("Time pulled from " + server);
            return time;
        }
        catch (SocketException exception)
        {
            Log.Info("Could not get " + server + " time");
            Log.Info(exception.SocketErrorCode.ToString());
            failNum++;
            return -1;
        }
    }

    /// <summary>Advances the network time. Must be called once per frame.</summary>
    public static void UpdateCache()
    {
        cachedTime = cachedTime.AddSeconds(Time.UnscaledDelta);
        if (isInitialized) return;
        tryInitTimer += Time.UnscaledDelta;
        if (tryInitTimer <= 1) return;
        tryInitTimer--;
        Init();
    }

    internal static double ReadTime(ReadOnlySpan<byte> answer)
    {
        if (answer.Length < 48) throw new SocketException((int)SocketError.MessageSize);
        ulong seconds = BinaryPrimitives.ReadUInt32BigEndian(answer[40..]);
        ulong fraction = BinaryPrimitives.ReadUInt32BigEndian(answer[44..]);
        return seconds * 1000 + ((fraction * 1000) >> 32);
    }

    private static int DayNumber(DateTime time) => (int)MathF.Floor((float)time.ToOADate());
}
