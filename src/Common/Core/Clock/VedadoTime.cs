using System.Buffers.Binary;
using System.Net.Sockets;

namespace Fernhallow;

/// <summary>The clock under the game's clock: the device's local time, unless a network time or a simulated one is set.</summary>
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

    /// <summary>A network time is known.</summary>
    public static bool isInitialized { get; private set; }

    /// <summary>Time servers, asked in turn after each failure. None are asked unless the game is told to.</summary>
    public static string PoolServer { get; set; } = "pool.ntp.example";

    /// <inheritdoc cref="PoolServer"/>
    public static string SecondServer { get; set; } = "time.ntp.example";

    public static DateTime Now => simulatedTime ? simulatedVedadoTime : CurrentTime();

    /// <summary>Whole days, counted as spreadsheets do.</summary>
    public static int Today => DayNumber(CurrentTime());

    /// <summary>A day that begins at eight in the morning.</summary>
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

    /// <returns>Milliseconds since 1900, or -1.</returns>
    public static double NetTime(string server)
    {
        try
        {
            using var client = new UdpClient(server, 123);
            client.Client.ReceiveTimeout = 1000;
            var question = new byte[48];
            question[0] = 0x1B; // version 3, from a client
            client.Send(question);
            System.Net.IPEndPoint? from = null;
            var answer = client.Receive(ref from);
            var time = ReadTime(answer);
            Log.Info("Time pulled from " + server);
            return time;
        }
        catch (SocketException fault)
        {
            Log.Info("Could not get " + server + " time");
            Log.Info(fault.SocketErrorCode.ToString());
            failNum++;
            return -1;
        }
    }

    /// <summary>Carries the network time on; once a frame.</summary>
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
