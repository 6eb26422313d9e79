/*
 * Reads the app's property list first, then walks over all files below Contents and parses the
 * headers of the native ones. Check collects faults in a shared list instead of stopping, so one
 * run prints them all, and the exit code is 1 if there are any. Big and Little read from the file
 * that the loop currently holds.
 */
using System.Buffers.Binary;
using System.Text;
using System.Xml.Linq;

// Checks an app for macOS on systems that can't start it: dotnet run .ci/MacBundle.cs -- FOLDER.app arm64
// Info.plist has to name an existing program and icon. Each native file has to fit the processor, be signed, and find its libraries.
const uint universal = 0xCAFEBABE;
const uint plain = 0xFEEDFACF;
const uint signature = 0x1D;
uint[] links = [0xC, 0x80000018, 0x8000001F];

var contents = Path.Combine(args[0], "Contents");
var processor = args[1] == "arm64" ? 0x100000Cu : 0x1000007u;
var faults = new List<string>();
void Check(bool holds, string fault)
{
    if (!holds) faults.Add(fault);
}

var entries = XDocument.Load(Path.Combine(contents, "Info.plist")).Root!.Element("dict")!.Elements().ToList();
// In a property list each value is the element after its key, so this skips to the key and takes
// the next one. A missing key doesn't throw.
string Fact(string key) => entries.SkipWhile(e => e.Value != key).Skip(1).FirstOrDefault()?.Value ?? "";
Check(Fact("CFBundlePackageType") == "APPL", "Info.plist: the package type isn't an application");
Check(Version.TryParse(Fact("CFBundleShortVersionString"), out _), "Info.plist: no version");
Check(Fact("CFBundleIdentifier").Split('.').Length > 2, "Info.plist: no identifier");
var program = Path.Combine(contents, "MacOS", Fact("CFBundleExecutable"));
// GetUnixFileMode throws on Windows, so only the file's existence is checked there.
Check(File.Exists(program) && (OperatingSystem.IsWindows() || File.GetUnixFileMode(program).HasFlag(UnixFileMode.OtherExecute)),
    "Info.plist: the program can't be started");
var icon = new FileInfo(Path.Combine(contents, "Resources", Fact("CFBundleIconFile") + ".icns"));
Check(icon.Exists && icon.Length > 10_000, "Info.plist: there is no icon");

var natives = 0;
foreach (var file in Directory.EnumerateFiles(contents, "*", SearchOption.AllDirectories))
{
    var bytes = File.ReadAllBytes(file);
    if (bytes.Length < 32 || (Big(0) != universal && Little(0) != plain)) continue;
    natives++;
    var name = Path.GetFileName(file);
    // A plain file starts at 0. A universal one lists its parts from byte 8 on, in entries of 20
    // bytes: the third entry (i = 2) starts at 48 and has its part's offset at 56. The result -1
    // means that no part fits.
    var start = Big(0) != universal ? 0
        : Enumerable.Range(0, (int)Big(4)).Where(i => Big(8 + i * 20) == processor).Select(i => (int)Big(16 + i * 20)).FirstOrDefault(-1);
    if (start < 0 || Little(start + 4) != processor)
    {
        faults.Add($"{name} is for another processor");
        continue;
    }
    var isSigned = false;
    var at = start + 32;
    // Each command stores its own size at byte 4, which leads to the next one, also after a
    // continue.
    for (var left = Little(start + 16); left > 0; left--, at += (int)Little(at + 4))
    {
        isSigned |= Little(at) == signature;
        if (!links.Contains(Little(at))) continue;
        var path = Encoding.UTF8.GetString(bytes.AsSpan(at + (int)Little(at + 8), 200)).Split('\0')[0];
        var isFound = path.StartsWith("/usr/lib/", StringComparison.Ordinal) || path.StartsWith("/System/", StringComparison.Ordinal)
            || Path.GetFileName(path) == name || File.Exists(Path.Combine(contents, "MacOS", Path.GetFileName(path)));
        Check(isFound, $"{name} needs {path}, which is missing");
    }
    Check(isSigned || args[1] != "arm64", $"{name} is not signed, so this processor refuses it");

    uint Big(int offset) => BinaryPrimitives.ReadUInt32BigEndian(bytes.AsSpan(offset));
    uint Little(int offset) => BinaryPrimitives.ReadUInt32LittleEndian(bytes.AsSpan(offset));
}
Check(!OperatingSystem.IsMacOS() || File.Exists(Path.Combine(contents, "_CodeSignature", "CodeResources")), "the app is not signed");
Check(natives > 10, "native libraries are missing");
foreach (var fault in faults) Console.WriteLine(fault);
return faults.Count == 0 ? 0 : 1;
