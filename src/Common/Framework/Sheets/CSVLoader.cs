namespace Fernhallow;

/// <summary>Connects a page of an online spreadsheet with the data asset that is created from it.</summary>
public sealed class CSVLoader : DataAsset
{
    /// <summary>Address of the page in a browser.</summary>
    public string sheetURL { get; set; } = "";

    /// <summary>Content of the last downloaded page. A failed download doesn't change it.</summary>
    public CSVData? csvData { get; set; }

    /// <summary>Text of the last downloaded page, for tools that store it in a file.</summary>
    public string? csvText { get; private set; }

    /// <summary>Name under which tools store the page.</summary>
    public string csvDataFileName { get; set; } = "";
    public CSVDataContainer? csvDataContainer { get; set; }

    public void DownloadData(Action? onCompleteDownload)
    {
        CSVDownloader.DownloadData(CSVDownloader.GetSheetDocID(sheetURL), CSVDownloader.GetSheetPageID(sheetURL), text =>
        {
            if (text != null) Read(text);
        });
        onCompleteDownload?.Invoke();
    }

    /// <summary>Reads the text of a stored page.</summary>
    public void Read(string text) => (csvText, csvData) = (text, CSVDataProcessor.ProcessData(text));

    public void GenerateData()
    {
        if (csvData == null || csvDataContainer == null) Log.Error($"\"{Name}\" has no downloaded page, or no container for its data.");
        else csvDataContainer.SetData(csvData);
    }
}
