namespace Fernhallow;

/// <summary>Sends an analytics event. Its parameters can be variables of the flowchart.</summary>
public sealed class SendFirebaseAnalitics : Command
{
    public FlowchartValue<string> EventName { get; set; } = new();
    public StringVariablesDictionary StringParameters { get; set; } = [];
    public IntVariablesDictionary IntParameters { get; set; } = [];
    public FloatVariablesDictionary FloatParameters { get; set; } = [];

    public override string Summary => EventName.Get(Flowchart) is { Length: > 0 } name ? name : EventName.Key;

    public override Color ButtonColor => Color.Hex("#B8D2EB");

    public override void OnEnter()
    {
        var all = new Dictionary<string, object>(StringComparer.Ordinal);
        Add(StringParameters);
        Add(IntParameters);
        Add(FloatParameters);
        ZVAnalyticsAdapter.SendEvent(EventName.Get(Flowchart) ?? "", all);
        Continue();

        void Add<T>(Dictionary<string, FlowchartValue<T>> parameters)
        {
            // If several lists of parameters contain the same key, the value in the first list is sent.
            foreach (var (key, value) in parameters.Where(static p => p.Key.Length > 0))
                all.TryAdd(key, value.Get(Flowchart) as object ?? "");
        }
    }
}
