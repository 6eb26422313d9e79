using System.Globalization;
using System.Reflection.PortableExecutable;
using Fernhallow.Engine;
using Fernhallow.Tools;

// Lister FOLDER LIBRARIES [UNFINISHED FINISHED]: lists the files of a content folder, and writes the lengths of all libraries that lie
// beside the file LIBRARIES into that file. The game uses both lists to find damaged files. At the end the folder UNFINISHED is renamed to
// FINISHED.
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
for (var attemptsLeft = 50; ; attemptsLeft--)
{
    try
    {
        Directory.Move(args[2], args[3]);
        return 0;
    }
    catch (IOException) when (attemptsLeft > 0 && Directory.Exists(args[2]))
    {
        Task.Delay(200).Wait(); // on Windows, antivirus programs open new files first
    }
}

// Returns the length of a library without the signature at its end, because signing the program replaces the signature. Libraries for macOS
// are signed later, so the game only checks that they exist. Their length is given as 1.
static long LengthOf(string library)
{
    var length = library.EndsWith(".dylib", StringComparison.Ordinal) ? 1 : new FileInfo(library).Length;
    if (!library.EndsWith(".dll", StringComparison.Ordinal)) return length;
    using var stream = File.OpenRead(library);
    var signature = new PEHeaders(stream).PEHeader!.CertificateTableDirectory;
    return signature.Size > 0 ? signature.RelativeVirtualAddress : length;
}
