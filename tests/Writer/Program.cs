using Fernhallow.Engine;

// Writes preferences without end, for a test that kills it: two values that always belong together, and a large text.
Preferences.Open(args[0]);
var count = Preferences.GetInt("a");
Console.WriteLine("ready");
for (var isFirst = true; ; isFirst = false)
{
    count++;
    Preferences.Set("a", count);
    Preferences.Set("text", new string((char)('a' + count % 26), 20_000));
    Preferences.Set("b", count);
    Preferences.Flush();
    if (isFirst) Console.WriteLine("written");
}
