using System.Diagnostics;
using Fernhallow.Tools;

// Baker ART_FOLDER OUTPUT_FOLDER CACHE_FOLDER: draws all SVG files and packs them into pages for the game. Baker SVG_FILE TARGET: draws the
// SVG file as the program's icon, in the files TARGET.ico, TARGET.icns and TARGET.png.
BuildOutput.ReportFileErrors();
if (args.Length == 2)
{
    IconFiles.Write(args[0], args[1]);
    return 0;
}
if (args.Length != 3)
{
    Console.Error.WriteLine("usage: Baker ART_FOLDER OUTPUT_FOLDER CACHE_FOLDER, or Baker SVG_FILE TARGET");
    return 2;
}
var began = Stopwatch.GetTimestamp();
using var folderLock = BuildOutput.LockFolder(args[1]);
var drawings = new DrawingCache(args[2]).DrawAll(args[0], out var errors);
foreach (var error in errors) Console.Error.WriteLine(error);
if (errors.Count > 0) return 1;
var pages = Atlas.Write(drawings, args[1]);
Console.WriteLine($"{drawings.Count} sprites on {pages} atlas pages in {Stopwatch.GetElapsedTime(began).TotalSeconds:0.0} s");
return 0;
