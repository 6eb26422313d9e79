using Fernhallow.Tools;

// Notary PUBLISHED LICENCES: writes to the file LICENCES who made the libraries and fonts of the game, and under which licence. The file
// PUBLISHED lists the folders with packages, and then all published files as "name | source | package | version".
if (args.Length != 2)
{
    Console.Error.WriteLine("usage: Notary PUBLISHED LICENCES");
    return 2;
}
var errors = Licences.Write(args[0], args[1]);
foreach (var message in errors) Console.Error.WriteLine($"Licences: error: {message}");
return errors.Count == 0 ? 0 : 1;
