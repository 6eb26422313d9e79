using System.Globalization;
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Fernhallow.Tests;

/// <summary>Local HTTP server for tests. It can answer correctly, late, partly or not at all.</summary>
internal sealed class StandInServer : IDisposable
{
    private readonly TcpListener _listener = new(IPAddress.Loopback, 0);
    private readonly CancellationTokenSource _cancellation = new();
    private readonly Func<Request, Reply> _answer;

    internal StandInServer(Func<Request, Reply> answer)
    {
        _answer = answer;
        _listener.Start();
        Address = $"http://127.0.0.1:{((IPEndPoint)_listener.LocalEndpoint).Port}";
        _ = Serve();
    }

    internal string Address { get; }

    public void Dispose()
    {
        _cancellation.Cancel();
        _listener.Dispose();
        _cancellation.Dispose();
    }

    /// <summary>
    /// Runs the game until a condition holds that depends on the network, and so on real time. Throws a <see cref="TimeoutException"/>
    /// after 10 seconds.
    /// </summary>
    /// <param name="frame">Seconds by which the game's clock advances in each step; there are up to 100 steps a second.</param>
    internal static void Await(HeadlessGame game, Func<bool> done, float frame = 0.02f)
    {
        const float limit = 10;
        AwaitAtMost(game, limit, done, frame);
        if (!done()) throw new TimeoutException($"The condition wasn't met within {limit} seconds.");
    }

    /// <summary>
    /// Runs the game until the condition holds or the time is over. Use it for events that may happen, and for events that must not happen.
    /// </summary>
    /// <inheritdoc cref="Await"/>
    internal static void AwaitAtMost(HeadlessGame game, float seconds, Func<bool>? done = null, float frame = 0.02f)
    {
        done ??= static () => false;
        for (var i = 0; i < seconds * 100 && !done(); i++)
        {
            SpinWait.SpinUntil(done, 10);
            game.Step(frame);
        }
    }

    private static async Task<Request> Read(NetworkStream stream, CancellationToken cancellationToken)
    {
        var received = new List<byte>();
        var buffer = new byte[8192];
        while (true)
        {
            var count = await stream.ReadAsync(buffer, cancellationToken);
            received.AddRange(buffer.AsSpan(0, count));
            var text = Encoding.Latin1.GetString([.. received]);
            var head = text.IndexOf("\r\n\r\n", StringComparison.Ordinal);
            if (count == 0 && head < 0) throw new IOException("The connection was closed before a request.");
            if (head < 0) continue;
            var lines = text[..head].Split("\r\n");
            var length = lines.Select(static l => l.Split(": ")).Where(static l => l[0] == "Content-Length")
                .Select(static l => int.Parse(l[1], CultureInfo.InvariantCulture)).FirstOrDefault();
            if (received.Count < head + 4 + length) continue;
            var parts = lines[0].Split(' ');
            return new Request(parts[0], parts[1], Encoding.UTF8.GetString([.. received], head + 4, length), lines[1..]);
        }
    }

    private async Task Serve()
    {
        try
        {
            while (true) _ = Talk(await _listener.AcceptTcpClientAsync(_cancellation.Token));
        }
        catch (Exception exception) when (exception is OperationCanceledException or ObjectDisposedException or SocketException)
        {
            // the test has ended and closed the listener
        }
    }

    private async Task Talk(TcpClient client)
    {
        try
        {
            using (client)
            {
                var stream = client.GetStream();
                var reply = _answer(await Read(stream, _cancellation.Token));
                if (reply.WaitFor != null) await reply.WaitFor.WaitAsync(_cancellation.Token);
                if (reply.Delay > 0) await Task.Delay(TimeSpan.FromSeconds(reply.Delay), _cancellation.Token);
                var body = reply.Bytes ?? Encoding.UTF8.GetBytes(reply.Body);
                var head = Encoding.ASCII.GetBytes(
                    $"HTTP/1.1 {reply.Status} Told\r\nContent-Length: {body.Length}\r\nConnection: close\r\n\r\n");
                if (reply.SentPart <= 0) return;
                await stream.WriteAsync(head, _cancellation.Token);
                await stream.WriteAsync(body.AsMemory(0, (int)(body.Length * reply.SentPart)), _cancellation.Token);
            }
        }
        catch (Exception exception) when (exception is OperationCanceledException or IOException or ObjectDisposedException)
        {
            // the client has closed the connection, or the test has ended
        }
    }

    internal sealed record Request(string Method, string Path, string Body, string[] Headers);

    /// <param name="SentPart">Part of the body that is sent, from 0 to 1. With 0 the connection closes without any answer.</param>
    /// <param name="WaitFor">The answer is sent after this task has ended.</param>
    /// <param name="Delay">Seconds before the answer.</param>
    internal sealed record Reply(string Body, int Status = 200, float SentPart = 1, float Delay = 0, byte[]? Bytes = null,
        Task? WaitFor = null);
}
