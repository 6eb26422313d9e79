using System.Text;

namespace Fernhallow.Tests;

public sealed class FlowchartTests : IDisposable
{
    private readonly HeadlessGame _game = new();
    private readonly List<string> _heard = [];

    public FlowchartTests() => GameSetup.Register();

    public void Dispose() => _game.Dispose();

    private ZeltFlowchart Read(string blocks, string variables = "", string parts = "")
    {
        var text = $$"""
            { "variables": { "event_handler": "events"{{variables}} }, "blocks": { {{blocks}} }, "flowcharts": { {{parts}} } }
            """;
        var flowchart = _game.Spawn(FlowchartFile.Compose("tale", "tale.json", Encoding.UTF8.GetBytes(text))).Get<ZeltFlowchart>()!;
        flowchart.GetVariable<FlowchartEventHandler>("event_handler")!.Value.OnEventReceived += _heard.Add;
        return flowchart;
    }

    private static string Say(string name) => $$"""{ "do": "SendEvent", "event": "{{name}}" }""";

    [Fact]
    public void Commands_run_in_order_wait_and_lead_to_other_blocks()
    {
        var flowchart = Read($$"""
            "Init": [{{Say("a")}}, { "do": "Wait", "seconds": 1 }, {{Say("b")}}, { "do": "RunBlock", "blocks": ["One", "Two"] }],
            "One": [{{Say("one")}}], "Two": [{{Say("two")}}]
            """);
        Assert.False(flowchart.ExecuteBlock("nowhere"));
        Assert.True(flowchart.ExecuteBlock("Init"));
        Assert.False(flowchart.ExecuteBlock("Init")); // it runs already
        Assert.Equal(["a"], _heard);
        _game.Run(1.1f);
        Assert.Equal(["a", "b", "one"], _heard);
        for (var visit = 0; visit < 2; visit++)
        {
            flowchart.ExecuteBlock("Init");
            _game.Run(1.1f);
        }
        Assert.Equal("a, b, one, a, b, two, a, b, two", string.Join(", ", _heard));
        Assert.Equal(3, flowchart.FindBlock("Init")!.ExecutionCount);
    }

    [Fact]
    public void A_block_that_was_stopped_and_began_anew_is_not_hurried_by_its_old_wait()
    {
        var flowchart = Read($$"""
            "Init": [{ "do": "Wait", "seconds": 1 }, {{Say("end")}}]
            """);
        flowchart.ExecuteBlock("Init");
        _game.Run(0.7f);
        flowchart.StopAllBlocks();
        flowchart.ExecuteBlock("Init");
        _game.Run(0.6f);
        Assert.Empty(_heard);
        _game.Run(0.5f);
        Assert.Equal(["end"], _heard);
    }

    [Fact]
    public void A_part_is_begun_by_its_number_and_stops_with_the_whole()
    {
        const string part = """
            { "variables": { "told": "int" },
              "blocks": { "Init": [{ "do": "SetVariable", "variable": "told", "value": "1" }, { "do": "Wait" }] } }
            """;
        var flowchart = Read("", parts: $"\"70\": {part}, \"7\": {part}, \"8\": {{}}");
        Assert.Null(flowchart.ExecuteFlowchartById(1));
        Assert.Empty(flowchart.ExecuteFlowchartById(8)!.Blocks);
        var begun = flowchart.ExecuteFlowchartById(7)!;
        Assert.Equal([0, 1, 0], flowchart.ChildFlowcharts.Select(static c => c.GetVariable<int>("told")?.Value ?? 0));
        Assert.True(begun.FindBlock("Init")!.IsExecuting);
        flowchart.StopAllBlocks();
        Assert.False(begun.FindBlock("Init")!.IsExecuting);
    }

    [Fact]
    public void A_flowchart_may_end_itself_and_says_no_more_than_what_takes_no_time()
    {
        var flowchart = Read($$"""
            "Init": [{{Say("End")}}, {{Say("after")}}, { "do": "ZeltSay", "text": "too late" }, {{Say("never")}}]
            """);
        flowchart.GetVariable<FlowchartEventHandler>("event_handler")!.Value.OnEventReceived += name =>
        {
            if (name == "End") flowchart.Owner.Destroy();
        };
        flowchart.ExecuteBlock("Init");
        _game.Run(1);
        Assert.Equal(["End", "after"], _heard);
        Assert.False(SayDialog.IsAnyShown);
    }

    [Theory]
    [InlineData("7", "more, on")]
    [InlineData("3", "less, on")]
    public void A_condition_chooses_what_follows(string coins, string told)
    {
        var flowchart = Read($$"""
            "Init": [{ "do": "If", "variable": "coins", "is": "Greater", "value": "5" }, {{Say("more")}},
              { "do": "Else" }, { "do": "If", "variable": "coins", "is": "Less", "value": "1" }, {{Say("none")}}, { "do": "End" },
                  {{Say("less")}}, { "do": "End" }, {{Say("on")}}]
            """, $$""", "coins": { "type": "int", "value": "{{coins}}" }""");
        flowchart.ExecuteBlock("Init");
        Assert.Equal(told, string.Join(", ", _heard));
    }

    [Theory]
    [InlineData("""{ "do": "Sing" }""", "", 4, "no command \"Sing\"")]
    [InlineData("""{ "do": "ZeltSay", "txt": "a" }""", "", 4, "txt")]
    [InlineData("{ \"do\": \"Wait\",\n\"seconds\": \"long\" }", "", 5, "Single")]
    [InlineData("{ \"do\": \"Wait\"\n\"seconds\": 4 }", "", 5, "Expected either ','")]
    [InlineData("", "whole", 2, "no kind of variable \"whole\"")]
    [InlineData("", "{ \"type\": \"int\", \"value\": \"many\" }", 2, "\"many\" is no value")]
    [InlineData("", "{ \"type\": \"int\", \"scope\": \"Everywhere\" }", 2, "no scope \"Everywhere\"")]
    public void A_slip_in_a_file_names_its_line(string command, string variable, int line, string error)
    {
        if (variable.Length == 0) variable = "int";
        if (variable[0] != '{') variable = $"\"{variable}\"";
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
    public void Texts_are_filled_once_and_never_for_ever()
    {
        var flowchart = Read("", """
            , "who": { "type": "text", "value": "Moss" }, "loop": { "type": "text", "value": "{$loop}{$loop}" },
              "out": { "type": "text", "value": "x", "scope": "Public" }
            """);
        Assert.Equal("Moss, Moss and [$out], [%NO_SUCH]",
            SubstituteText.SubstituteVariables("{$who}, {$who} and {$out}, {%NO_SUCH}", flowchart));
        var plain = "as it is";
        Assert.Same(plain, SubstituteText.SubstituteVariables(plain, flowchart));
        Assert.DoesNotContain("{$", SubstituteText.SubstituteVariables("{$loop}", flowchart));
        Assert.Contains(_game.Lines, static l => l.Text.Contains("leads back to itself", StringComparison.Ordinal));
    }
}
