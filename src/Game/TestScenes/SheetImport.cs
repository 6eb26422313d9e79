namespace Fernhallow;

/// <summary>
/// Console command "sheet", with which authors download a page of their spreadsheets. The page is saved only if it has no mistakes.
/// </summary>
internal static class SheetImport
{
    /// <summary>
    /// The folder "content" of the source code from which this program was built. Without source code it is the program's own folder.
    /// </summary>
    internal static string Content { get; set; } = FindSources();

    internal static void Register() =>
        DevCommands.Add("sheet", "NAME downloads a page of the authors' spreadsheets to content/sheets; without a name it lists them", Run);

    private static string Run(IReadOnlyList<string> words)
    {
        var data = CSVContainersData.LoadFromResources();
        var names = string.Join(", ", data.Loaders.Select(static l => l.csvDataFileName));
        if (words.Count == 0) return names;
        if (data.Loaders.FirstOrDefault(l => l.csvDataFileName == words[0]) is not { } loader)
            return $"There is no page \"{words[0]}\", only {names}.";

        CSVDownloader.ServiceAddress = data.ServiceAddress;
        var before = loader.csvText;
        var isDownloaded = false;
        loader.DownloadData(() => isDownloaded = !ReferenceEquals(loader.csvText, before));
        if (!isDownloaded) return "The page wasn't downloaded. The log contains the reason.";
        try
        {
            loader.GenerateData();
        }
        catch (FormatException exception)
        {
            if (before != null) loader.Read(before);
            return $"{words[0]} was not saved. {exception.Message}";
        }
        var file = CSVContainersData.FileOf(loader, Content);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, loader.csvText);
        return $"{words[0]}: {loader.csvData!.rows.Count} rows";
    }

    private static string FindSources()
    {
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder != null; folder = folder.Parent)
        {
            if (File.Exists(Path.Combine(folder.FullName, "Fernhallow.slnx"))) return Path.Combine(folder.FullName, "content");
        }
        return GameContent.Folder;
    }
}
