namespace Fernhallow;

/// <summary>The authors' command "sheet": fetches a page of their spreadsheets and keeps it, unless something is wrong with it.</summary>
internal static class SheetImport
{
    /// <summary>The folder "content" of the sources, above the program that was built from them.</summary>
    internal static string Content { get; set; } = FindSources();

    internal static void Register() =>
        DevCommands.Add("sheet", "NAME fetches a page of the authors' spreadsheets into content/sheets; without a name it lists them", Run);

    private static string Run(IReadOnlyList<string> words)
    {
        var data = CSVContainersData.LoadFromResources();
        var names = string.Join(", ", data.Loaders.Select(static l => l.csvDataFileName));
        if (words.Count == 0) return names;
        if (data.Loaders.FirstOrDefault(l => l.csvDataFileName == words[0]) is not { } loader)
            return $"There is no page \"{words[0]}\", only {names}.";

        CSVDownloader.ServiceAddress = data.ServiceAddress;
        var before = loader.csvText;
        var came = false;
        loader.DownloadData(() => came = !ReferenceEquals(loader.csvText, before));
        if (!came) return "The page did not come: the log tells why.";
        try
        {
            loader.GenerateData();
        }
        catch (FormatException fault)
        {
            if (before != null) loader.Read(before);
            return $"{words[0]} was not kept. {fault.Message}";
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
