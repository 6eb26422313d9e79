using System.Globalization;
using System.Reflection.PortableExecutable;
using Fernhallow.Engine;
using Fernhallow.Tools;

// Lister FOLDER LIBRARIES [UNFINISHED FINISHED]: writes down what lies in a folder of content, and how long the libraries are beside which
// their list is to lie. So the game finds out when something of it is damaged one day. Then all of it gets the name that people look for.
BuildOutput.ReportFileErrors();
if (args.Length is not (2 or 4))
{
    Console.Error.WriteLine("usage: Lister FOLDER LIBRARIES [UNFINISHED FINISHED]");
    return 2;
}
FileManifest.Write(args[0]);
File.WriteAllLines(args[1], Directory.GetFiles(Path.GetDirectoryName(args[1])!).Order(StringComparer.Ordinal)
    .Where(static f => Path.GetExtension(f) is ".dll" or ".so" or ".dylib")
    .Select(static f => string.Create(CultureInfo.InvariantCulture, $"{LengthOf(f)} {Path.GetFileName(f)}")));
if (args.Length == 2) return 0;
for (var left = 50; ; left--)
{
    try
    {
        Directory.Move(args[2], args[3]);
        return 0;
    }
    catch (IOException) when (left > 0 && Directory.Exists(args[2]))
    {
        Task.Delay(200).Wait(); // on Windows, programs against viruses look into new files first
    }
}

// Without the seal at its end: whoever signs the program puts another one there. Those for a Mac are sealed later, so they only have to be
// there.
static long LengthOf(string library)
{
    var length = library.EndsWith(".dylib", StringComparison.Ordinal) ? 1 : new FileInfo(library).Length;
    if (!library.EndsWith(".dll", StringComparison.Ordinal)) return length;
    using var stream = File.OpenRead(library);
    var seal = new PEHeaders(stream).PEHeader!.CertificateTableDirectory;
    return seal.Size > 0 ? seal.RelativeVirtualAddress : length;
}
