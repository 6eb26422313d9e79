/*
 * Runs each content check as a test case of its own, in a fresh headless game with the content
 * loaded. The case fails if the check returns errors, crashes, or causes new errors in the game's
 * log.
 */
using Xunit.Sdk;

namespace Fernhallow.Tests;

public class ContentTests
{
    /// <summary>
    /// Finds the checks by reflection, so a new class that implements IContentCheck runs without
    /// being registered. It needs a constructor without parameters and must be in the same
    /// namespace as the interface.
    /// </summary>
    public static TheoryData<string> Checks =>
        [.. typeof(IContentCheck).Assembly.GetTypes()
            .Where(static t => t.IsClass && t.IsAssignableTo(typeof(IContentCheck))).Select(static t => t.Name)];

    [Theory]
    [MemberData(nameof(Checks))]
    public void The_content_has_no_errors(string check)
    {
        using var game = new HeadlessGame();
        GameSetup.Register();
        FlowchartFile.RegisterCommands(CodeText.UnusedAssembly);
        // Loads the content now, so that its errors are in the log before loggedBefore is taken
        // and aren't blamed on the check.
        _ = (Localization.Instance, FlowchartAssetRecord.GetFlowcharts(), Resources.LoadAll<AnimationMachine>("Animations"));
        // ignores errors from loading the files, because the check EveryFileLoads reports them
        string[] loggedBefore = check == nameof(EveryFileLoads) ? [] : [.. game.UnexpectedErrors];
        var errors = new List<string>();
        try
        {
            // AddRange enumerates inside the try block, which matters because lazy checks crash
            // only while their errors are read.
            errors.AddRange(((IContentCheck)Activator.CreateInstance(
                typeof(IContentCheck).Assembly.GetType($"{typeof(IContentCheck).Namespace}.{check}")!)!).FindErrors());
        }
        catch (Exception exception) when (exception is not SkipException)
        {
            errors.Add($"The check \"{check}\" has crashed. An error from another check may be the reason: {exception}");
        }
        errors.AddRange(game.UnexpectedErrors.Except(loggedBefore));
        game.Allow(""); // the errors in the log are part of the assertion below
        Assert.True(errors.Count == 0, string.Join('\n', errors.Distinct().Select(SourceFiles.Link)));
    }
}
