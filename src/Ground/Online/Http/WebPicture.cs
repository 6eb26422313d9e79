/*
 * Fetches a picture through ServicePipe and hands out its bytes only when the address, the status
 * and the bytes themselves have passed their checks; a refusal or an expected failure ends as
 * null.
 */
using Polly.Timeout;

namespace Fernhallow;

/// <summary>A picture from outside.</summary>
internal static class WebPicture
{
    /// <returns>Null for a refusal, and for anything that is no picture.</returns>
    internal static async Task<byte[]?> Fetch(string address, CancellationToken ending)
    {
        if (!ServiceAddresses.IsSafe(address)) return null;
        try
        {
            using var request = new HttpRequestMessage(HttpMethod.Get, address);
            using var answer = await ServicePipe.Send(request, ending).ConfigureAwait(false);
            if (!answer.IsSuccessStatusCode) return null;
            var bytes = await answer.Content.ReadAsByteArrayAsync(ending).ConfigureAwait(false);
            return Texture.IsPicture(bytes) ? bytes : null;
        }
        catch (Exception fault) when (
            fault is HttpRequestException or TimeoutRejectedException or OperationCanceledException or IOException)
        {
            // A cancellation by the caller ends here too, so null alone doesn't tell it from a
            // refusal or a timeout.
            return null;
        }
    }
}
