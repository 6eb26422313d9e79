namespace Fernhallow;

/// <summary>What happens when the player chooses an answer, and the details that analytics events report.</summary>
public sealed class MenuDialogConfiguration(string cost, Action? call, Block? commandParentBlock, Block? dialogActionTargetBlock,
    string questionText)
{
    public string Cost => cost;
    public Action? Call => call;
    public Block? CommandParentBlock => commandParentBlock;
    public Block? DialogActionTargetBlock => dialogActionTargetBlock;
    public string QuestionText => questionText;

    public override string ToString() =>
        $"Cost: {cost}, CallerBlock : {commandParentBlock?.Name}, "
        + $"TargetBlock : {dialogActionTargetBlock?.Name}, QuestionText : {questionText}";
}
