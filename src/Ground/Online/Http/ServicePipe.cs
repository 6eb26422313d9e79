using System.Net;
using Polly;
using Polly.Timeout;

namespace Fernhallow;

/// <summary>
/// All requests of the game's services go through here: over the network, or to an answer inside the program
/// (<see cref="Answer"/>). An answer has a largest size, and none is waited for endlessly.
/// </summary>
public static class ServicePipe
{
    private const int LargestAnswer = 4 << 20;

    private static readonly Dictionary<string, Func<HttpRequestMessage, HttpResponseMessage>> _inside = new(StringComparer.Ordinal);

    /// <summary>Sends, and waits for the whole answer. It belongs on another thread: the first request takes its time.</summary>
    /// <param name="waitsForNews">The service answers only when it has something to say.</param>
    /// <exception cref="TimeoutRejectedException">It has taken too long.</exception>
    public static async Task<HttpResponseMessage> Send(HttpRequestMessage request, CancellationToken ending, bool waitsForNews = false) =>
        await (waitsForNews ? Line.Long : Line.Usual).ExecuteAsync(
            static async (request, ending) => await Line.Client.SendAsync(request, ending).ConfigureAwait(false), request, ending)
            .ConfigureAwait(false);

    /// <summary>Answers a service's requests when it has no address. It is asked in the thread of whoever sends.</summary>
    public static void Answer(string service, Func<HttpRequestMessage, HttpResponseMessage> answer) => _inside[service] = answer;

    /// <summary>Answers instead of whoever did.</summary>
    /// <returns>Lets the one from before answer again.</returns>
    internal static Action AnswerMeanwhile(string service, Func<HttpRequestMessage, HttpResponseMessage> answer)
    {
        var before = _inside.GetValueOrDefault(service);
        Answer(service, answer);
        return () =>
        {
            if (before != null) Answer(service, before);
            else _inside.Remove(service);
        };
    }

    internal static HttpResponseMessage Json(string text) =>
        new(HttpStatusCode.OK) { Content = new StringContent(text, System.Text.Encoding.UTF8, "application/json") };

    private static HttpResponseMessage Nobody(HttpRequestMessage request) => new(HttpStatusCode.NotFound);

    private static class Line
    {
        internal static readonly HttpClient Client = new(new Fork())
        { Timeout = Timeout.InfiniteTimeSpan, MaxResponseContentBufferSize = LargestAnswer };

        internal static readonly ResiliencePipeline Usual = Patience(seconds: 20);
        internal static readonly ResiliencePipeline Long = Patience(seconds: 300);

        private static ResiliencePipeline Patience(int seconds) =>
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

    private sealed class Fork : DelegatingHandler
    {
        internal Fork() => InnerHandler = new SocketsHttpHandler { MaxAutomaticRedirections = 3, UseCookies = false };

        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken ending)
        {
            var host = request.RequestUri!.Host;
            if (!host.EndsWith(ServiceAddresses.BuiltIn, StringComparison.Ordinal)) return base.SendAsync(request, ending);
            var answer = _inside.GetValueOrDefault(host[..^ServiceAddresses.BuiltIn.Length], Nobody)(request);
            answer.RequestMessage = request;
            return Task.FromResult(answer);
        }
    }
}
