using Fernhallow.Engine;

// Lister FOLDER: writes down what lies in it, so that the game finds out when something of it is damaged one day.
if (args.Length != 1)
{
    Console.Error.WriteLine("usage: Lister FOLDER");
    return 2;
}
FileList.Write(args[0]);
return 0;
