namespace Fernhallow;

/// <summary>Ties a page of an online spreadsheet to the asset that is made from it.</summary>
public sealed class CSVLoader : DataAsset
{
    /// <summary>The page's address as a browser shows it.</summary>
    public string sheetURL { get; set; } = "";

    /// <summary>The page as it was fetched last. A download that fails leaves it as it is.</summary>
    public CSVData? csvData { get; set; }

    /// <summary>The same page as text, for whoever keeps it in a file.</summary>
    public string? csvText { get; private set; }

    /// <summary>Under which name tools keep the page.</summary>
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

    /// <summary>Takes a page that was kept.</summary>
    public void Read(string text) => (csvText, csvData) = (text, CSVDataProcessor.ProcessData(text));

    public void GenerateData()
    {
        if (csvData == null || csvDataContainer == null) Log.Error($"\"{Name}\" has no page or nothing to put it into.");
        else csvDataContainer.SetData(csvData);
    }
}
