namespace Fernhallow.Tests;

public class ContentTests
{
    public static TheoryData<string> Checks =>
        [.. typeof(IContentCheck).Assembly.GetTypes()
            .Where(static t => t.IsClass && t.IsAssignableTo(typeof(IContentCheck))).Select(static t => t.Name)];

    [Theory]
    [MemberData(nameof(Checks))]
    public void Content_is_whole(string check)
    {
        using var game = new HeadlessGame();
        GameSetup.Register();
        FlowchartFile.Know(CodeText.Shelf);
        var faults = ((IContentCheck)Activator.CreateInstance(
            typeof(IContentCheck).Assembly.GetType($"{typeof(IContentCheck).Namespace}.{check}")!)!).Faults().Distinct().ToList();
        Assert.True(faults.Count == 0, string.Join('\n', faults.Select(Sources.Link)));
    }
}
