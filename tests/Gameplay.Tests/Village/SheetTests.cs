/*
 * Follows a sheet from its CSV text to the rows of a typed container, and from a web address to a
 * saved page. CSVDataProcessor turns the text into rows, and SetData of a container maps them to
 * properties by column name. The download tests run a small HTTP server on the local machine,
 * whose Answer method serves one request at a time. In both, a good page comes before a bad one,
 * to prove that the bad one doesn't replace it.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Fernhallow.Tests;

public sealed class SheetTests
{
    /// <summary>
    /// The first line holds the types and marks the key column, and the second holds the names. The
    /// notes column has no type and is ignored. The line with broom has no key and so adds a second
    /// tool to the mill, while the pond has none. Id and ID differ only in case on purpose.
    /// </summary>
    private const string Sheet = """
        string key,,string,string,string
        Id,notes,Route,Work Tool,ID
        mill,round,north,sack,x
        ,,,broom,
        pond,,south,,
        """;

    [Fact]
    public void A_table_reads_the_first_value_of_each_known_column()
    {
        var buildings = new TaskBuildingsCSVDataContainer();
        buildings.SetData(CSVDataProcessor.ProcessData("string:key,string\nId,Route\nold,west"));
        // The second call replaces the rows of the first, so "old" is gone. Windows line ends must
        // not become part of the last value in a line.
        buildings.SetData(CSVDataProcessor.ProcessData(Sheet.Replace("\n", "\r\n")));
        Assert.Equal(["mill", "pond"], buildings.Data.Keys);
        // The mill has the tools sack and broom, of which the property takes the first. An empty
        // cell gives an empty string.
        Assert.Equal(("mill", "north", "sack", ""),
            (buildings["mill"].Id, buildings["mill"].Route, buildings["mill"].WorkTool, buildings["pond"].WorkTool));

        // Column names are case-sensitive. The key column is the one that is marked as the key.
        var visitors = new CharactersCSVDataContainer();
        visitors.SetData(CSVDataProcessor.ProcessData(Sheet));
        // The property is called id, which matches neither Id nor ID, so it stays empty although
        // the row itself is found by its key.
        Assert.Equal("", visitors["mill"].id);
    }

    [Fact]
    public void Lines_without_a_key_belong_to_the_row_above()
    {
        var rows = CSVDataProcessor.ProcessData(Sheet).rows;
        Assert.Equal(2, rows.Count);
        Assert.Equal(["sack", "broom"], rows[0].entries.Single(e => e.key == "Work Tool").values);
        Assert.DoesNotContain(rows[0].entries, e => e.key == "notes");
        // This sheet has no key column, so the two lines form a single row with two values.
        Assert.Equal("1 2", string.Join(' ', CSVDataProcessor.ProcessData("int\nlevel\n1\n2").rows.Single().entries.Single().values));
    }

    [Theory]
    [InlineData("string\nId\nmill")]
    [InlineData("string key\nId\nmill\nmill")]
    public void An_invalid_sheet_does_not_replace_the_existing_rows(string broken)
    {
        // The first broken sheet has no key column and the second has the key mill twice. Whether
        // parsing or SetData throws, the two rows from before must remain.
        var buildings = new RestStationsCSVDataContainer();
        buildings.SetData(CSVDataProcessor.ProcessData(Sheet));
        Assert.ThrowsAny<Exception>(() => buildings.SetData(CSVDataProcessor.ProcessData(broken)));
        Assert.Equal(2, buildings.Data.Count);
    }

    [Fact]
    public void A_parsed_sheet_has_its_key_column_first_and_stores_the_line_number_of_each_row()
    {
        var sheet = CSVDataProcessor.ProcessData("a,,key:x,b\nname,skip,id,count\nfoo,,1,3\nbar,,,4\nbaz,,2,5");
        // The index counts the skipped column, so id is at 2 in the sheet, although it comes first
        // in the lists below.
        Assert.Equal(("id", 2, "x"), (sheet.key, sheet.keyIndex, sheet.keyType));
        Assert.Equal(["key:x", "a", "b"], sheet.parameterTypes);
        Assert.Equal(["id", "name", "count"], sheet.parameterNames);
        Assert.Equal([3, 5], sheet.rows.Select(static r => r.Line));
    }

    [Fact]
    public async Task A_downloaded_page_stays_when_the_next_download_fails()
    {
        using var game = new HeadlessGame();
        // Port 0 lets the system choose a free port, so tests that run at the same time don't
        // collide.
        using var service = new TcpListener(IPAddress.Loopback, 0);
        service.Start();
        // The server runs on another thread, as it has to wait for requests that this one sends.
        // The tuple is evaluated from left to right, so the first download succeeds and the second
        // fails.
        var answers = Task.Run(() => (Answer(service, "200 OK", "key,int\nId,level\nmill,1"), Answer(service, "500 Broken", "")));
        CSVDownloader.ServiceAddress = $"http://{service.LocalEndpoint}";
        var loader = new CSVLoader
        { sheetURL = "http://sheets/d/forest/edit#gid=7", csvDataContainer = new TaskBuildingsCSVDataContainer() };
        loader.DownloadData(null);
        game.Expect("Download Error");
        loader.DownloadData(null);
        // The address for editing is turned into one for the CSV export, and the gid after the #
        // becomes a parameter.
        Assert.Equal("GET /spreadsheets/d/forest/export?format=csv&gid=7 HTTP/1.1", (await answers).Item1);
        // Works on the page that was kept from the first download, as the failed one has delivered
        // nothing.
        loader.GenerateData();
        Assert.Equal(["mill"], ((TaskBuildingsCSVDataContainer)loader.csvDataContainer).Data.Keys);
    }

    [Fact]
    public async Task The_sheet_command_saves_a_page_unless_it_is_invalid()
    {
        using var game = new HeadlessGame();
        GameSetup.RegisterContent();
        var folder = Directory.CreateTempSubdirectory("sheets");
        // The target folder is a static setting. It is changed to a temporary folder and put back
        // in the finally block, so that the command doesn't write into the game's own content,
        // even when an assertion fails.
        var before = SheetImport.Content;
        SheetImport.Content = folder.FullName;
        try
        {
            using var service = new TcpListener(IPAddress.Loopback, 0);
            service.Start();
            var data = CSVContainersData.LoadFromResources();
            data.ServiceAddress = $"http://{service.LocalEndpoint}";
            var answers = Task.Run(() =>
            {
                Answer(service, "200 OK", "key,text\nId,Route\nmill,north\npond,south");
                Answer(service, "200 OK", "key,text\nId,Route\nmill,north\nmill,south");
            });
            Assert.Equal("rest-stations: 2 rows", DevCommands.Run("sheet rest-stations"));
            Assert.Equal("rest-stations was not saved. Line 4: there is another \"mill\".", DevCommands.Run("sheet rest-stations"));
            // Also brings up an exception from the server's thread, which would otherwise go
            // unnoticed.
            await answers;
            // The pond was only on the first page, so the rejected page has changed neither the
            // loaded rows nor the file.
            Assert.Equal("south", data.RestStationsCSVDataContainer["pond"].Route);
            Assert.Contains("pond", File.ReadAllText(Path.Combine(folder.FullName, "sheets", "rest-stations.csv")));
            Assert.StartsWith("There is no page", DevCommands.Run("sheet moon"));
        }
        finally
        {
            SheetImport.Content = before;
            folder.Delete(recursive: true);
        }
    }

    /// <summary>Answers one request and returns its first line.</summary>
    private static string Answer(TcpListener service, string status, string body)
    {
        // Blocks until a client connects, so a test must send as many requests as it has prepared
        // answers.
        using var client = service.AcceptTcpClient();
        using var stream = client.GetStream();
        using var reader = new StreamReader(stream);
        var request = reader.ReadLine()!;
        // Reads the headers up to the empty line that ends them. The loop also stops at null, when
        // the client closes the connection.
        while (reader.ReadLine() is { Length: > 0 }) { }
        // The length is counted in characters, which equals the number of bytes as long as the
        // body is plain ASCII, like the pages in these tests.
        stream.Write(Encoding.UTF8.GetBytes($"HTTP/1.1 {status}\r\nContent-Length: {body.Length}\r\nConnection: close\r\n\r\n{body}"));
        return request;
    }
}
