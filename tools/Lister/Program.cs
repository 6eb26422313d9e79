using System.Globalization;
using System.Reflection.PortableExecutable;
using Fernhallow.Engine;

// Lister FOLDER LIBRARIES: writes down what lies in a folder of content, and how long the libraries are beside which their list is to lie.
// So the game finds out when something of it is damaged one day.
if (args.Length != 2)
{
    Console.Error.WriteLine("usage: Lister FOLDER LIBRARIES");
    return 2;
}
FileList.Write(args[0]);
File.WriteAllLines(args[1], Directory.GetFiles(Path.GetDirectoryName(args[1])!).Order(StringComparer.Ordinal)
    .Where(static f => Path.GetExtension(f) is ".dll" or ".so" or ".dylib")
    .Select(static f => string.Create(CultureInfo.InvariantCulture, $"{LengthOf(f)} {Path.GetFileName(f)}")));
return 0;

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
