using Polly;
using Polly.Retry;
using Polly.Timeout;

namespace Fernhallow;

/// <summary>Sends small requests. Whoever asks gets the finished request, well or not, unless this component has ended by then.</summary>
public sealed class HttpRequestCore : Component
{
    /// <summary>Null when no loaded scene has one; then nothing is sent.</summary>
    public static HttpRequestCore? Instance => Scenes.The<HttpRequestCore>();

    /// <summary>The end of an address, or nothing.</summary>
    public static string ProcessParameters(IReadOnlyDictionary<string, string>? parameters) => parameters is not { Count: > 0 } ? ""
        : "?" + string.Join('&', parameters.Select(static p => $"{Uri.EscapeDataString(p.Key)}={Uri.EscapeDataString(p.Value)}"));

    public void HTTPGET(string URL, Action<FinishedRequest>? action) => Send(HttpMethod.Get, URL, null, action);

    public void HTTPGET(string URL, IReadOnlyDictionary<string, string>? parameters, Action<FinishedRequest>? action) =>
        HTTPGET(URL + ProcessParameters(parameters), action);

    public void HTTPPOST(string URL, IReadOnlyDictionary<string, string> formData, Action<FinishedRequest>? action) =>
        Send(HttpMethod.Post, URL, () => new FormUrlEncodedContent(formData), action);

    public void HTTPPOST(string URL, MultipartFormDataContent formData, Action<FinishedRequest>? action) =>
        Send(HttpMethod.Post, URL, () => formData, action);

    public void HTTPPATCH(string URL, IReadOnlyDictionary<string, string> formData, Action<FinishedRequest>? action) =>
        Send(HttpMethod.Patch, URL, () => new FormUrlEncodedContent(formData), action);

    public void HTTPPATCH(string URL, MultipartFormDataContent formData, Action<FinishedRequest>? action) =>
        Send(HttpMethod.Patch, URL, () => formData, action);

    /// <summary>Waits for the answer and reads it whole.</summary>
    /// <param name="isLongPoll">The service answers only when it has something to say.</param>
    internal static async Task<FinishedRequest> Send(HttpRequestMessage request, CancellationToken cancellationToken,
        bool isLongPoll = false)
    {
        try
        {
            using (request)
            {
                using var answer = await ServiceClient.Send(request, cancellationToken, isLongPoll).ConfigureAwait(false);
                var text = await answer.Content.ReadAsStringAsync(cancellationToken).ConfigureAwait(false);
                var status = (int)answer.StatusCode;
                return answer.IsSuccessStatusCode ? new FinishedRequest(RequestResult.Success, "", status, text)
                    : new FinishedRequest(RequestResult.ProtocolError, $"HTTP/1.1 {status} {answer.ReasonPhrase}", status, text);
            }
        }
        catch (HttpRequestException fault)
        {
            var isData = fault.HttpRequestError is HttpRequestError.ConfigurationLimitExceeded or HttpRequestError.ResponseEnded
                or HttpRequestError.InvalidResponse;
            return new FinishedRequest(isData ? RequestResult.DataProcessingError : RequestResult.ConnectionError, fault.Message, 0, "");
        }
        catch (Exception fault) when (fault is TimeoutRejectedException or OperationCanceledException or IOException
            or UnauthorizedAccessException or InvalidOperationException or UriFormatException) // some answers come from a folder
        {
            return new FinishedRequest(RequestResult.ConnectionError, fault.Message, 0, "");
        }
    }

    /// <summary>For what does no harm when it arrives twice: a service that can't be reached is asked a few times more.</summary>
    internal static async Task<FinishedRequest> SendWithRetries(Func<HttpRequestMessage> request, CancellationToken cancellationToken) =>
        await RetryPolicy.Default.ExecuteAsync(
            static async (request, ending) => await Send(request(), ending).ConfigureAwait(false), request, cancellationToken)
            .ConfigureAwait(false);

    private void Send(HttpMethod method, string address, Func<HttpContent>? body, Action<FinishedRequest>? action)
    {
        if (action != null) Run(Wait(method, address, body, action));
    }

    private IEnumerator<Wait> Wait(HttpMethod method, string address, Func<HttpContent>? body, Action<FinishedRequest> action)
    {
        if (!ServiceAddresses.IsSafe(address))
        {
            action(new FinishedRequest(RequestResult.ConnectionError, $"Not an address to send anything to: {address}", 0, ""));
            yield break;
        }
        var answer = Send(new HttpRequestMessage(method, address) { Content = body?.Invoke() }, CancellationToken);
        yield return Engine.Wait.For(answer);
        action(answer.Result);
    }

    private static class RetryPolicy
    {
        internal static readonly ResiliencePipeline<FinishedRequest> Default = new ResiliencePipelineBuilder<FinishedRequest>().AddRetry(
            new RetryStrategyOptions<FinishedRequest>
            {
                ShouldHandle = static args => ValueTask.FromResult(args.Outcome.Result is { Status: 0 or >= 500 }),
                Delay = TimeSpan.FromSeconds(2), BackoffType = DelayBackoffType.Exponential, UseJitter = true,
            }).Build();
    }
}
