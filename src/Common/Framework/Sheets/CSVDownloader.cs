namespace Fernhallow;

/// <summary>Downloads a page of an online spreadsheet as text. Only authoring tools use this class, never the running game.</summary>
public static class CSVDownloader
{
    private static readonly TimeSpan _timeout = TimeSpan.FromSeconds(30);

    /// <summary>Address of the spreadsheet service, without a slash at the end.</summary>
    public static string ServiceAddress { get; set; } = "";

    /// <summary>Returns the document's id: the part of the address between "d/" and the next slash.</summary>
    public static string GetSheetDocID(string url) => TextAfter(url, "d/").Split('/')[0];

    /// <summary>Returns the page's id: everything after "gid=" in the address.</summary>
    public static string GetSheetPageID(string url) => TextAfter(url, "gid=");

    public static string _getDownloadUrl(string docID, string pageID) =>
        $"{ServiceAddress}/spreadsheets/d/{docID}/export?format=csv&gid={pageID}";

    /// <summary>Downloads a page. The method returns when the download has ended or failed.</summary>
    /// <param name="onCompleted">Called with the text, or with null after a failure.</param>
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
        catch (Exception exception) when (
            exception is HttpRequestException or InvalidOperationException or OperationCanceledException or IOException)
        {
            Log.Error("Download Error: " + exception.Message);
        }
        onCompleted(text);
    }

    private static string TextAfter(string url, string marker)
    {
        var at = url.IndexOf(marker, StringComparison.Ordinal);
        return at >= 0 ? url[(at + marker.Length)..]
            : throw new FormatException($"\"{url}\" is not the address of a spreadsheet page: \"{marker}\" is missing.");
    }
}
