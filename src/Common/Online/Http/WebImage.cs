/*
 * Fetches a picture's bytes through ServiceClient, checking the address before the request and the
 * status and content after it.
 */
using Polly.Timeout;

namespace Fernhallow;

/// <summary>Downloads pictures.</summary>
internal static class WebImage
{
    /// <returns>Null if the download fails, or if the answer isn't a picture.</returns>
    internal static async Task<byte[]?> Fetch(string address, CancellationToken cancellationToken)
    {
        if (!ServiceAddresses.IsSafe(address)) return null;
        try
        {
            using var request = new HttpRequestMessage(HttpMethod.Get, address);
            using var answer = await ServiceClient.Send(request, cancellationToken).ConfigureAwait(false);
            if (!answer.IsSuccessStatusCode) return null;
            var bytes = await answer.Content.ReadAsByteArrayAsync(cancellationToken).ConfigureAwait(false);
            // A successful status doesn't prove that the body is a picture; it could be a web
            // page.
            return Texture.IsImage(bytes) ? bytes : null;
        }
        catch (Exception exception) when (
            exception is HttpRequestException or TimeoutRejectedException or OperationCanceledException or IOException)
        {
            // Cancellation and timeouts also end here, so the caller can't tell them from a failed
            // download.
            return null;
        }
    }
}
