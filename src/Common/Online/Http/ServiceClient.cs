using System.Net;
using Polly;
using Polly.Timeout;

namespace Fernhallow;

/// <summary>
/// All requests of the game's services go through here: over the network, or to an answer inside the program
/// (<see cref="SetBuiltInHandler"/>). An answer has a largest size, and none is waited for endlessly.
/// </summary>
public static class ServiceClient
{
    private const int MaxAnswerBytes = 4 << 20;

    private static readonly Dictionary<string, Func<HttpRequestMessage,
    HttpResponseMessage>> _builtInHandlers = new(StringComparer.Ordinal);

    /// <summary>Sends, and waits for the whole answer. It belongs on another thread: the first request takes its time.</summary>
    /// <param name="isLongPoll">The service answers only when it has something to say.</param>
    /// <exception cref="TimeoutRejectedException">It has taken too long.</exception>
    public static async Task<HttpResponseMessage> Send(HttpRequestMessage request, CancellationToken cancellationToken,
        bool isLongPoll = false) =>
        await (isLongPoll ? Connection.LongTimeout : Connection.DefaultTimeout).ExecuteAsync(
            static async (request, ending) =>
            await Connection.Client.SendAsync(request, ending).ConfigureAwait(false), request, cancellationToken)
            .ConfigureAwait(false);

    /// <summary>Answers a service's requests when it has no address. It is asked in the thread of whoever sends.</summary>
    public static void SetBuiltInHandler(string service, Func<HttpRequestMessage, HttpResponseMessage> answer) =>
        _builtInHandlers[service] = answer;

    /// <summary>Answers instead of whoever did.</summary>
    /// <returns>Lets the one from before answer again.</returns>
    internal static Action ReplaceBuiltInHandler(string service, Func<HttpRequestMessage, HttpResponseMessage> answer)
    {
        var before = _builtInHandlers.GetValueOrDefault(service);
        SetBuiltInHandler(service, answer);
        return () =>
        {
            if (before != null) SetBuiltInHandler(service, before);
            else _builtInHandlers.Remove(service);
        };
    }

    internal static HttpResponseMessage Json(string text) =>
        new(HttpStatusCode.OK) { Content = new StringContent(text, System.Text.Encoding.UTF8, "application/json") };

    private static HttpResponseMessage NotFound(HttpRequestMessage request) => new(HttpStatusCode.NotFound);

    private static class Connection
    {
        internal static readonly HttpClient Client = new(new RoutingHandler())
        { Timeout = Timeout.InfiniteTimeSpan, MaxResponseContentBufferSize = MaxAnswerBytes };

        internal static readonly ResiliencePipeline DefaultTimeout = WithTimeout(seconds: 20);
        internal static readonly ResiliencePipeline LongTimeout = WithTimeout(seconds: 300);

        private static ResiliencePipeline WithTimeout(int seconds) =>
            new ResiliencePipelineBuilder { TimeProvider = new DeviceClock() }.AddTimeout(TimeSpan.FromSeconds(seconds)).Build();
    }

    /// <summary>The one that the game has now: while it stands still, nobody gives up.</summary>
    private sealed class DeviceClock : TimeProvider
    {
        public override long TimestampFrequency => Time.Device.TimestampFrequency;

        public override DateTimeOffset GetUtcNow() => Time.Device.GetUtcNow();

        public override long GetTimestamp() => Time.Device.GetTimestamp();

        public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period) =>
            Time.Device.CreateTimer(callback, state, dueTime, period);
    }

    private sealed class RoutingHandler : DelegatingHandler
    {
        internal RoutingHandler() => InnerHandler = new SocketsHttpHandler { MaxAutomaticRedirections = 3, UseCookies = false };

        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken)
        {
            var host = request.RequestUri!.Host;
            if (!host.EndsWith(ServiceAddresses.BuiltInDomain, StringComparison.Ordinal)) return base.SendAsync(request, cancellationToken);
            var answer = _builtInHandlers.GetValueOrDefault(host[..^ServiceAddresses.BuiltInDomain.Length], NotFound)(request);
            answer.RequestMessage = request;
            return Task.FromResult(answer);
        }
    }
}
