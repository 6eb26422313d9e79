using Fernhallow.Tools;

// Notary PUBLISHED LICENCES: writes down who made the libraries and fonts that players get, and under which licence.
// PUBLISHED holds the folders in which packages lie, then all files: name | taken from | package | version
if (args.Length != 2)
{
    Console.Error.WriteLine("usage: Notary PUBLISHED LICENCES");
    return 2;
}
var faults = Licences.Write(args[0], args[1]);
foreach (var fault in faults) Console.Error.WriteLine($"Licences: error: {fault}");
return faults.Count == 0 ? 0 : 1;
