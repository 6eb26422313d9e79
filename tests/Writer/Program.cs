using Fernhallow.Engine;

// Writes preferences in an endless loop for a test that kills this process. "a" and "b" always have the same value; the long random text
// can't be compressed and makes writing slow. The program prints each value after it was written.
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
