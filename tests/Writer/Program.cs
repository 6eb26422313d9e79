using Fernhallow.Engine;

// Writes preferences without end, for a test that kills it: two values that always belong together, and a long text that nobody can pack.
// Says what it has written.
ChildProcess.ExitWithParent();
Preferences.Open(args[0]);
var count = Preferences.GetInt("a");
var noise = new byte[200_000];
Console.WriteLine("ready");
while (true)
{
    count++;
    new Random(count).NextBytes(noise);
    Preferences.Set("a", count);
    Preferences.Set("text", Convert.ToBase64String(noise));
    Preferences.Set("b", count);
    Preferences.Flush();
    Console.WriteLine(count);
}
