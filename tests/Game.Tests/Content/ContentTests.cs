using Xunit.Sdk;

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
        FlowchartFile.RegisterCommands(CodeText.UnusedAssembly);
        _ = (Localization.Instance, FlowchartAssetRecord.GetFlowcharts(), Resources.LoadAll<AnimationMachine>("Animations"));
        string[] told = check == nameof(EveryFileLoads) ? [] : [.. game.UnexpectedErrors]; // what can't be read at all is told once
        var faults = new List<string>();
        try
        {
            faults.AddRange(((IContentCheck)Activator.CreateInstance(
                typeof(IContentCheck).Assembly.GetType($"{typeof(IContentCheck).Namespace}.{check}")!)!).FindErrors());
        }
        catch (Exception fault) when (fault is not SkipException)
        {
            faults.Add($"The check \"{check}\" got stuck, perhaps by what others tell: {fault}");
        }
        faults.AddRange(game.UnexpectedErrors.Except(told));
        game.Allow(""); // they are all told here
        Assert.True(faults.Count == 0, string.Join('\n', faults.Distinct().Select(SourceFiles.Link)));
    }
}
