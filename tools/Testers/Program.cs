using System.Net;
using System.Text;
using Fernhallow;

// Server with which testers on this machine share snapshots, macros and codes: dotnet run --project tools/Testers [FOLDER [PORT]]. The game
// finds the server if services.json, beside the saves, contains this line: { "cheats": "http://127.0.0.1:5080" }

var folder = Path.GetFullPath(args.ElementAtOrDefault(0) ?? "testers");
var address = $"http://127.0.0.1:{args.ElementAtOrDefault(1) ?? "5080"}/";
var service = new TestersService(folder);
using var listener = new HttpListener { Prefixes = { address } };
listener.Start();
Console.WriteLine($"The server at {address} stores its files in {folder}. Press Ctrl+C to end it.");
while (true)
{
    var context = await listener.GetContextAsync();
    context.Response.StatusCode = 500; // the answer if an exception is thrown below
    try
    {
        using var reader = new StreamReader(context.Request.InputStream, Encoding.UTF8);
        var url = context.Request.Url!;
        var text = context.Request.HttpMethod == "POST" ? await reader.ReadToEndAsync() : url.Query.TrimStart('?');
        var answer = service.Answer(context.Request.HttpMethod, url.AbsolutePath, TestersService.ReadForm(text));
        context.Response.StatusCode = answer == null ? 404 : 200;
        await context.Response.OutputStream.WriteAsync(Encoding.UTF8.GetBytes(answer ?? ""));
        Console.WriteLine($"{context.Request.HttpMethod} {url.AbsolutePath} {context.Response.StatusCode}");
    }
    catch (Exception exception)
    {
        // A bad request or a damaged file must not end the service for all testers.
        Console.WriteLine(exception.Message);
    }
    finally
    {
        context.Response.Close();
    }
}
