/*
 * Runs stage commands in a scene that isn't the story scene. Each case puts one command into a
 * small flowchart, followed by a SetVariable command, and executes the block.
 */
using System.Text;

namespace Fernhallow.Tests;

public sealed class StageCommandTests
{
    [Theory]
    [InlineData("""{ "do": "BlockCamera", "blockCamera": true }""")]
    [InlineData("""{ "do": "CheckActivityInScene", "activityId": "Boot", "existVariable": { "variable": "yes" } }""")]
    [InlineData("""{ "do": "HideActivity", "activityId": "Boot" }""")]
    [InlineData("""{ "do": "CallWaitActivity", "activityId": "Boot", "timeSpan": { "value": 9, "type": "Minutes" } }""")]
    public void Outside_the_story_scene_stage_commands_do_nothing_and_the_dialogue_continues(string command)
    {
        using var game = new HeadlessGame();
        GameSetup.Register();
        UnusedSetup.Register();
        Scenes.Load(DialogueGallery.Name);
        game.Run(0.1f);
        var text = $$"""
            { "variables": { "done": "bool", "yes": { "type": "bool", "value": "True" } },
              "blocks": { "Init": [{{command}}, { "do": "SetVariable", "variable": "done", "value": "True" }] } }
            """;
        var flowchart = game.Spawn(FlowchartFile.Compose("tale", "tale.json", Encoding.UTF8.GetBytes(text))).Get<ZeltFlowchart>()!;
        flowchart.ExecuteBlock("Init");
        // The second command sets this variable, so True proves that the first one neither blocked
        // nor ended the block.
        Assert.True(flowchart.GetVariable<bool>("done")!.Value);
        // "yes" starts as True. Just the CheckActivityInScene case names it, and there it must
        // become False, because no activity is found.
        Assert.Equal(!command.Contains("\"yes\"", StringComparison.Ordinal), flowchart.GetVariable<bool>("yes")!.Value);
    }
}
