using System.Net;
using Polly;
using Polly.Timeout;

namespace Fernhallow;

/// <summary>
/// Sends all requests to the game's services: over the network, or to a handler inside the program (<see cref="SetBuiltInHandler"/>).
/// Answers have a size limit and a timeout.
/// </summary>
public static class ServiceClient
{
    private const int MaxAnswerBytes = 4 << 20;

    private static readonly Dictionary<string, Func<HttpRequestMessage,
    HttpResponseMessage>> _builtInHandlers = new(StringComparer.Ordinal);

    /// <summary>
    /// Sends a request and waits for the whole answer. It should be called on a background thread, because the first request of a program
    /// takes some time.
    /// </summary>
    /// <param name="isLongPoll">True if the service answers only when there is news. The timeout is longer then.</param>
    /// <exception cref="TimeoutRejectedException">No answer has arrived in time.</exception>
    public static async Task<HttpResponseMessage> Send(HttpRequestMessage request, CancellationToken cancellationToken,
        bool isLongPoll = false) =>
        await (isLongPoll ? Connection.LongTimeout : Connection.DefaultTimeout).ExecuteAsync(
            static async (request, cancellation) =>
            await Connection.Client.SendAsync(request, cancellation).ConfigureAwait(false), request, cancellationToken)
            .ConfigureAwait(false);

    /// <summary>
    /// Sets the handler that answers the requests to a service without an address. It is called on the thread that sends the request.
    /// </summary>
    public static void SetBuiltInHandler(string service, Func<HttpRequestMessage, HttpResponseMessage> answer) =>
        _builtInHandlers[service] = answer;

    /// <summary>Replaces the built-in handler of a service.</summary>
    /// <returns>An action that restores the previous handler.</returns>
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

    /// <summary>Uses the game's current clock, so that no request times out while this clock is stopped.</summary>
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
