/*
 * Sends GET, POST and PATCH requests and hands each outcome to a callback. The public methods
 * differ only in method and body and meet in the private Send, which runs Wait as a routine of
 * this component; Wait checks the address, starts the static Send and calls back when that task is
 * done. Failures of the connection arrive as a FinishedRequest too, so callers look at its result
 * instead of catching exceptions.
 */
namespace Fernhallow.Online;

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

    /// <summary>
    /// The form is passed as a function, so it is built only once the address has been accepted.
    /// </summary>
    public void HTTPPOST(string URL, IReadOnlyDictionary<string, string> formData, Action<FinishedRequest>? action) =>
        Send(HttpMethod.Post, URL, () => new FormUrlEncodedContent(formData), action);

    /// <summary>
    /// The content is used as given and disposed with the request, so the caller needs a new one
    /// for each call.
    /// </summary>
    public void HTTPPOST(string URL, MultipartFormDataContent formData, Action<FinishedRequest>? action) =>
        Send(HttpMethod.Post, URL, () => formData, action);

    public void HTTPPATCH(string URL, IReadOnlyDictionary<string, string> formData, Action<FinishedRequest>? action) =>
        Send(HttpMethod.Patch, URL, () => new FormUrlEncodedContent(formData), action);

    public void HTTPPATCH(string URL, MultipartFormDataContent formData, Action<FinishedRequest>? action) =>
        Send(HttpMethod.Patch, URL, () => formData, action);

    /// <summary>Waits for the answer and reads it whole.</summary>
    internal static async Task<FinishedRequest> Send(HttpRequestMessage request, CancellationToken ending)
    {
        try
        {
            // Disposing the request disposes its body as well.
            using (request)
            {
                using var answer = await ServicePipe.Client.SendAsync(request, ending).ConfigureAwait(false);
                var text = await answer.Content.ReadAsStringAsync(ending).ConfigureAwait(false);
                var status = (int)answer.StatusCode;
                // A 404 becomes a ProtocolError with "HTTP/1.1 404" and the reason, and still
                // carries the text of the answer.
                return answer.IsSuccessStatusCode ? new FinishedRequest(RequestResult.Success, "", status, text)
                    : new FinishedRequest(RequestResult.ProtocolError, $"HTTP/1.1 {status} {answer.ReasonPhrase}", status, text);
            }
        }
        catch (HttpRequestException fault)
        {
            // These three mean that an answer came but could not be used; other faults count as a
            // failed connection. Status 0 says that no usable answer exists.
            var isData = fault.HttpRequestError is HttpRequestError.ConfigurationLimitExceeded or HttpRequestError.ResponseEnded
                or HttpRequestError.InvalidResponse;
            return new FinishedRequest(isData ? RequestResult.DataProcessingError : RequestResult.ConnectionError, fault.Message, 0, "");
        }
        catch (Exception fault) when (fault is OperationCanceledException or IOException or InvalidOperationException or UriFormatException)
        {
            // A cancelled request ends here too, as a failed connection.
            return new FinishedRequest(RequestResult.ConnectionError, fault.Message, 0, "");
        }
    }

    private void Send(HttpMethod method, string address, Func<HttpContent>? body, Action<FinishedRequest>? action)
    {
        // Without a callback nothing is sent at all, not even a POST.
        if (action != null) Run(Wait(method, address, body, action));
    }

    private IEnumerator<Wait> Wait(HttpMethod method, string address, Func<HttpContent>? body, Action<FinishedRequest> action)
    {
        // A refused address is still answered through the callback, so the caller is not left
        // waiting.
        if (!ServiceAddresses.IsSafe(address))
        {
            action(new FinishedRequest(RequestResult.ConnectionError, $"Not an address to send anything to: {address}", 0, ""));
            yield break;
        }
        // Ending cancels the request when the component ends.
        var answer = Send(new HttpRequestMessage(method, address) { Content = body?.Invoke() }, Ending);
        // Written as Engine.Wait because Wait alone means the method here. Result is read only
        // after the task is done, so it does not block.
        yield return Engine.Wait.For(answer);
        action(answer.Result);
    }
}
