namespace Fernhallow;

/// <summary>Fetches a page of an online spreadsheet as text. For authors' tools: the running game downloads no sheet.</summary>
public static class CSVDownloader
{
    private static readonly TimeSpan _timeout = TimeSpan.FromSeconds(30);

    /// <summary>Where the spreadsheet service lives, without a slash at the end.</summary>
    public static string ServiceAddress { get; set; } = "";

    /// <summary>What stands between "d/" and the next slash of a page's address.</summary>
    public static string GetSheetDocID(string url) => TextAfter(url, "d/").Split('/')[0];

    /// <summary>All that stands behind "gid=".</summary>
    public static string GetSheetPageID(string url) => TextAfter(url, "gid=");

    public static string _getDownloadUrl(string docID, string pageID) =>
        $"{ServiceAddress}/spreadsheets/d/{docID}/export?format=csv&gid={pageID}";

    /// <summary>Returns when the page is there, or when it won't come.</summary>
    /// <param name="onCompleted">Gets the text, or null after a failure.</param>
    public static void DownloadData(string docID, string pageID, Action<string?> onCompleted)
    {
        string? text = null;
        try
        {
            Log.Info("Starting Download...");
            using var client = new HttpClient { Timeout = _timeout };
            using var request = new HttpRequestMessage(HttpMethod.Get, _getDownloadUrl(docID, pageID));
            using var response = client.Send(request);
            using var reader = new StreamReader(response.EnsureSuccessStatusCode().Content.ReadAsStream());
            text = reader.ReadToEnd();
            Log.Info("..Download Complete: " + text);
        }
        catch (Exception fault) when (
            fault is HttpRequestException or InvalidOperationException or OperationCanceledException or IOException)
        {
            Log.Error("Download Error: " + fault.Message);
        }
        onCompleted(text);
    }

    private static string TextAfter(string url, string marker)
    {
        var at = url.IndexOf(marker, StringComparison.Ordinal);
        return at >= 0 ? url[(at + marker.Length)..]
            : throw new FormatException($"\"{url}\" is no page of a spreadsheet: it lacks \"{marker}\".");
    }
}
