using Polly;
using Polly.Retry;
using Polly.Timeout;

namespace Fernhallow;

/// <summary>
/// Sends small requests. The callback gets the result, also after an error. It isn't called if this component was disabled or destroyed in
/// the meantime.
/// </summary>
public sealed class HttpRequestCore : Component
{
    /// <summary>The instance in the loaded scenes. If it is null, no request can be sent.</summary>
    public static HttpRequestCore? Instance => Scenes.The<HttpRequestCore>();

    /// <summary>Returns the parameters as the end of an address, such as "?a=1&amp;b=2". Without parameters, the result is empty.</summary>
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

    /// <summary>Sends a request and reads the whole answer. Errors are part of the result, so no exception is thrown.</summary>
    /// <param name="isLongPoll">True if the service answers only when there is news. The timeout is longer then.</param>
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
        catch (HttpRequestException exception)
        {
            var isData = exception.HttpRequestError is HttpRequestError.ConfigurationLimitExceeded or HttpRequestError.ResponseEnded
                or HttpRequestError.InvalidResponse;
            return new FinishedRequest(isData ? RequestResult.DataProcessingError
                : RequestResult.ConnectionError, exception.Message, 0, "");
        }
        catch (Exception exception) when (exception is TimeoutRejectedException or OperationCanceledException or IOException
            // built-in services read files, and can fail with other exceptions
            or UnauthorizedAccessException or InvalidOperationException or UriFormatException)
        {
            return new FinishedRequest(RequestResult.ConnectionError, exception.Message, 0, "");
        }
    }

    /// <summary>
    /// Sends a request, and repeats it a few times if the service can't be reached. It must be a request that does no harm if it arrives
    /// twice.
    /// </summary>
    internal static async Task<FinishedRequest> SendWithRetries(Func<HttpRequestMessage> request, CancellationToken cancellationToken) =>
        await RetryPolicy.Default.ExecuteAsync(
            static async (request, cancellation) => await Send(request(), cancellation).ConfigureAwait(false), request, cancellationToken)
            .ConfigureAwait(false);

    private void Send(HttpMethod method, string address, Func<HttpContent>? body, Action<FinishedRequest>? action)
    {
        if (action != null) Run(Wait(method, address, body, action));
    }

    private IEnumerator<Wait> Wait(HttpMethod method, string address, Func<HttpContent>? body, Action<FinishedRequest> action)
    {
        if (!ServiceAddresses.IsSafe(address))
        {
            action(new FinishedRequest(RequestResult.ConnectionError, $"The address is invalid or not secure: {address}", 0, ""));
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
