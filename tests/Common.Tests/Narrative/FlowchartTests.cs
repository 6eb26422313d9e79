/*
 * Runs small flowcharts written as JSON in a headless game and compares the events they send with
 * the expected order. Read puts a test's fragments into a complete file, spawns the flowchart and
 * connects its event handler to _events, so that a block shows its progress through SendEvent
 * commands. Tests start blocks with ExecuteBlock, which has run commands such as SendEvent by the
 * time it returns, and then let game time pass with _game.Run where a block waits. xUnit creates a
 * new instance for each test case, so the game and the event list aren't shared between cases.
 */
using System.Text;

namespace Fernhallow.Tests;

public sealed class FlowchartTests : IDisposable
{
    private readonly HeadlessGame _game = new();
    /// <summary>
    /// Collects the events of all flowcharts that Read creates within one test, so a test that
    /// reads the dialogue several times sees one continuous list.
    /// </summary>
    private readonly List<string> _events = [];

    public FlowchartTests() => GameSetup.Register();

    public void Dispose() => _game.Dispose();

    /// <summary>
    /// The arguments are the insides of JSON objects, without the outer braces. The text for
    /// variables follows the event_handler entry directly, so it has to begin with a comma if it
    /// isn't empty.
    /// </summary>
    private ZeltFlowchart Read(string blocks, string variables = "", string childFlowcharts = "")
    {
        var text = $$"""
            { "variables": { "event_handler": "events"{{variables}} }, "blocks": { {{blocks}} }, "flowcharts": { {{childFlowcharts}} } }
            """;
        var flowchart = _game.Spawn(FlowchartFile.Compose("tale", "tale.json", Encoding.UTF8.GetBytes(text))).Get<ZeltFlowchart>()!;
        // The handler has to be connected before a block is started, because SendEvent runs during
        // ExecuteBlock and the event would otherwise be missing from the list.
        flowchart.GetVariable<FlowchartEventHandler>("event_handler")!.Value.OnEventReceived += _events.Add;
        return flowchart;
    }

    private static string Send(string name) => $$"""{ "do": "SendEvent", "event": "{{name}}" }""";

    [Fact]
    public void Commands_run_one_after_another_and_can_start_other_blocks()
    {
        var flowchart = Read($$"""
            "Init": [{{Send("a")}}, { "do": "Wait", "seconds": 1 }, {{Send("b")}}, { "do": "RunBlock", "blocks": ["One", "Two"] }],
            "One": [{{Send("one")}}], "Two": [{{Send("two")}}]
            """);
        // An unknown block and a block that is still running are both refused with false instead
        // of an exception.
        Assert.False(flowchart.ExecuteBlock("nowhere"));
        Assert.True(flowchart.ExecuteBlock("Init"));
        Assert.False(flowchart.ExecuteBlock("Init")); // the block is running already
        Assert.Equal(["a"], _events);
        // 1.1 seconds are just over the Wait of one second, so "b" is sent and RunBlock starts its
        // first block.
        _game.Run(1.1f);
        Assert.Equal(["a", "b", "one"], _events);
        // RunBlock moves one block further in its list with each visit and stays at the last one:
        // the three visits start One, Two and Two.
        for (var visit = 0; visit < 2; visit++)
        {
            flowchart.ExecuteBlock("Init");
            _game.Run(1.1f);
        }
        Assert.Equal("a, b, one, a, b, two, a, b, two", string.Join(", ", _events));
        // The start that was refused while Init was running isn't counted, so there are three
        // executions after four calls for this block.
        Assert.Equal(3, flowchart.FindBlock("Init")!.ExecutionCount);
    }

    /// <summary>
    /// The visits are split into sessions of 4, 4, 1 and 1. With one waiting block they give "one,
    /// two, two, two", then "three, one, two, two", then "three", then "one": Two repeats until a
    /// new session frees Three, and after Three the list begins again at once. With two waiting
    /// blocks, Two needs a new session as well, so the first session gives "one" four times and the
    /// second "two" four times.
    /// </summary>
    [Theory]
    [InlineData(1, "one, two, two, two, three, one, two, two, three, one")]
    [InlineData(2, "one, one, one, one, two, two, two, two, three, one")]
    public void Each_visit_runs_the_next_block_even_after_a_restart_but_the_last_blocks_wait_for_a_new_session(int waiting, string expected)
    {
        var blocks = $$"""
            "Init": [{ "do": "RunNextBlock", "blocks": ["One", "Two", "Three"], "waitingBlocks": {{waiting}} }],
            "One": [{ "do": "SendEvent", "event": "one" }], "Two": [{ "do": "SendEvent", "event": "two" }],
            "Three": [{ "do": "SendEvent", "event": "three" }]
            """;
        // Each pass builds a new flowchart in the same game, so the position in the list must
        // outlive the flowchart object. If it were kept only there, each session would begin with
        // "one".
        foreach (var visits in (int[])[4, 4, 1, 1])
        {
            var flowchart = Read(blocks); // each start of the game reads the dialogue anew
            for (var visit = 0; visit < visits; visit++) flowchart.ExecuteBlock("Init");
        }
        Assert.Equal(expected, string.Join(", ", _events));
    }

    /// <summary>The player can look at the shelves of the trader again and again. The visits are saved when the dialogue is over.</summary>
    [Fact]
    public void The_last_block_of_a_list_also_waits_if_the_list_runs_several_times_in_one_dialogue()
    {
        _game.Spawn(new SceneObject("story") { Components = { new StoryMode() } });
        // waitingBlocks is left out here and Three still waits, so one waiting block is the
        // default. The result equals the first session of the test above with one waiting block.
        var flowchart = Read($$"""
            "Init": [{ "do": "RunNextBlock", "blocks": ["One", "Two", "Three"] }],
            "One": [{{Send("one")}}], "Two": [{{Send("two")}}], "Three": [{{Send("three")}}]
            """);
        for (var run = 0; run < 4; run++) flowchart.ExecuteBlock("Init");
        Assert.Equal(["one", "two", "two", "two"], _events);
    }

    [Fact]
    public void A_restarted_block_waits_for_the_full_time_again()
    {
        var flowchart = Read($$"""
            "Init": [{ "do": "Wait", "seconds": 1 }, {{Send("end")}}]
            """);
        flowchart.ExecuteBlock("Init");
        _game.Run(0.7f);
        flowchart.StopAllBlocks();
        flowchart.ExecuteBlock("Init");
        // 0.7 and 0.6 seconds make 1.3 in total, so a timer left over from the stopped run would
        // have sent "end" by now. The new Wait has had only 0.6 seconds, and the next 0.5 complete
        // it.
        _game.Run(0.6f);
        Assert.Empty(_events);
        _game.Run(0.5f);
        Assert.Equal(["end"], _events);
    }

    [Fact]
    public void A_child_flowchart_is_started_by_its_id_and_stops_with_its_parent()
    {
        // The Wait without seconds keeps Init running, so the test can see the block stop. The
        // child isn't connected to _events, so the variable "told" shows whether its Init has run.
        const string part = """
            { "variables": { "told": "int" },
              "blocks": { "Init": [{ "do": "SetVariable", "variable": "told", "value": "1" }, { "do": "Wait" }] } }
            """;
        // Three children with the ids 70, 7 and 8. The doubled braces stand for an empty object,
        // so child 8 has neither variables nor blocks.
        var flowchart = Read("", childFlowcharts: $"\"70\": {part}, \"7\": {part}, \"8\": {{}}");
        // An unknown id gives null, whereas a child without blocks is found and returned with an
        // empty list.
        Assert.Null(flowchart.ExecuteFlowchartById(1));
        Assert.Empty(flowchart.ExecuteFlowchartById(8)!.Blocks);
        var child = flowchart.ExecuteFlowchartById(7)!;
        // The children keep the order of the file: 70, 7, 8. Only 7 may have set "told" to 1. An
        // id compared only by its beginning would also match 70, and child 8 counts as 0 because
        // it lacks the variable.
        Assert.Equal([0, 1, 0], flowchart.ChildFlowcharts.Select(static c => c.GetVariable<int>("told")?.Value ?? 0));
        Assert.True(child.FindBlock("Init")!.IsExecuting);
        flowchart.StopAllBlocks();
        Assert.False(child.FindBlock("Init")!.IsExecuting);
    }

    [Fact]
    public void A_flowchart_that_destroys_itself_stops_at_the_next_command_that_takes_time()
    {
        // SendEvent takes no time, so "after" is still sent although the owner is destroyed by
        // then. ZeltSay takes time, so the block ends there: no dialog appears and "never" isn't
        // sent.
        var flowchart = Read($$"""
            "Init": [{{Send("End")}}, {{Send("after")}}, { "do": "ZeltSay", "text": "too late" }, {{Send("never")}}]
            """);
        // This handler is added to the one from Read, so "End" is also recorded. It destroys the
        // owner in the middle of the running block.
        flowchart.GetVariable<FlowchartEventHandler>("event_handler")!.Value.OnEventReceived += name =>
        {
            if (name == "End") flowchart.Owner.Destroy();
        };
        flowchart.ExecuteBlock("Init");
        _game.Run(1);
        Assert.Equal(["End", "after"], _events);
        Assert.False(SayDialog.IsAnyShown);
    }

    [Theory]
    [InlineData("7", "more, on")]
    [InlineData("3", "less, on")]
    public void If_and_Else_choose_the_commands_that_run(string coins, string expected)
    {
        // With 7 coins the first part runs, and Else has to skip to its own End. If it stopped at
        // the End of the inner If, "less" would be sent too. With 3 coins the Else part runs, the
        // inner If fails because 3 isn't less than 1, and only "none" is skipped.
        var flowchart = Read($$"""
            "Init": [{ "do": "If", "variable": "coins", "is": "Greater", "value": "5" }, {{Send("more")}},
              { "do": "Else" }, { "do": "If", "variable": "coins", "is": "Less", "value": "1" }, {{Send("none")}}, { "do": "End" },
                  {{Send("less")}}, { "do": "End" }, {{Send("on")}}]
            """, $$""", "coins": { "type": "int", "value": "{{coins}}" }""");
        flowchart.ExecuteBlock("Init");
        Assert.Equal(expected, string.Join(", ", _events));
    }

    [Theory]
    [InlineData("""{ "do": "Sing" }""", "", 4, "no command \"Sing\"")]
    [InlineData("""{ "do": "ZeltSay", "txt": "a" }""", "", 4, "txt")]
    [InlineData("{ \"do\": \"Wait\",\n\"seconds\": \"long\" }", "", 5, "Single")]
    [InlineData("{ \"do\": \"Wait\"\n\"seconds\": 4 }", "", 5, "Expected either ','")]
    [InlineData("", "whole", 2, "no kind of variable \"whole\"")]
    [InlineData("", "{ \"type\": \"int\", \"value\": \"many\" }", 2, "\"many\" is no value")]
    [InlineData("", "{ \"type\": \"int\", \"scope\": \"Everywhere\" }", 2, "no scope \"Everywhere\"")]
    public void An_error_in_a_flowchart_file_is_reported_with_its_line(string command, string variable, int line, string error)
    {
        // A case gives either a faulty command or a faulty variable. An empty variable becomes the
        // valid type "int", so that the command is the only error. This has to come before the
        // next check, which reads the first character. A bare word is then put in quotes, and an
        // object is inserted as it is.
        if (variable.Length == 0) variable = "int";
        if (variable[0] != '{') variable = $"\"{variable}\"";
        // Compose returns in spite of the error, and its result isn't needed. The report is looked
        // up in the game afterwards: first the file name with the line, then the reason.
        FlowchartFile.Compose("tale", "tale.json", Encoding.UTF8.GetBytes($$"""
            {
              "variables": { "coins": {{variable}} },
              "blocks": { "Init": [
                {{command}}
            ] } }
            """));
        _game.Expect($"tale.json({line}): ");
        _game.Expect(error);
    }

    [Fact]
    public void Variables_in_texts_are_replaced_and_endless_loops_are_stopped()
    {
        var flowchart = Read("", """
            , "who": { "type": "text", "value": "Moss" }, "loop": { "type": "text", "value": "{$loop}{$loop}" },
              "out": { "type": "text", "value": "x", "scope": "Public" }
            """);
        // A reference that isn't filled in stays readable in square brackets. This applies to the
        // unknown key and here also to the Public variable "out", whose value "x" doesn't appear.
        Assert.Equal("Moss, Moss and [$out], [%NO_SUCH]",
            SubstituteText.SubstituteVariables("{$who}, {$who} and {$out}, {%NO_SUCH}", flowchart));
        // A text without references comes back as the same string object, not merely as an equal
        // one.
        var plain = "as it is";
        Assert.Same(plain, SubstituteText.SubstituteVariables(plain, flowchart));
        // Each replacement of "loop" yields two new references, so the text would double without
        // end. The replacement has to stop, leave no reference in the result and report the
        // variable in the log.
        Assert.DoesNotContain("{$", SubstituteText.SubstituteVariables("{$loop}", flowchart));
        Assert.Contains(_game.Lines, static l => l.Text.Contains("refers to itself", StringComparison.Ordinal));
    }
}
