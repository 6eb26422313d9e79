using System.Globalization;

namespace Fernhallow;

/// <summary>Test page that reads and writes saved variables, and logs when one changes.</summary>
public sealed class TestSaveManager : Component
{
    private readonly PersistentVariable<string> _name = new("c3ef3f30-2d12-47bb-824d-eb53d1d46b3a", "User", "Name");
    private readonly PersistentVariable<DateTime> _date = new("2b193a9e-4e8b-48db-afc0-2e3c5e04a768", "User", "Date");
    private readonly PersistentVariable<int> _days = new("3d69df4e-4e87-4b92-b3c0-9a9848945ee3", "User", "Days");

    /// <summary>Example of a record that can be saved.</summary>
    public sealed record testBase2(Guid idVariable);

    /// <inheritdoc cref="testBase2"/>
    public sealed record testBase1(Guid idVariable, string value);

    /// <inheritdoc cref="testBase2"/>
    public sealed record testBase3(Guid idVariable, string value, string data);

    /// <inheritdoc cref="testBase2"/>
    public sealed record testBase4(string asd, string qwe);

    /// <summary>Variable that is set to 0 when the player presses the key 0.</summary>
    public VariableBase? test { get; init; }

    internal static SceneObject Compose() => Ui.Container(nameof(TestSaveManager), RectLayout.Fill(),
        DevUi.Text("The name is John now, and the date is today: see the log below. The key 0 sets the days to 0.", RectLayout.Row(1, 42)))
        .With(new TestSaveManager { test = SaveManager.GetPersistentVariableBase("User", "Days") });

    protected override void OnStarted()
    {
        Log.Info("Days: " + Numbers.Format(_days.Value));
        Listen(_name.Body(), v => v.ChangeVariableEvent += ChangeVar, v => v.ChangeVariableEvent -= ChangeVar);
        ShowValues();
        _date.Value = Time.Device.GetLocalNow().DateTime;
        _name.Value = "John";
        ShowValues();
    }

    protected override void OnFrame()
    {
        if (Keys.WentDown(Key.D0)) test?.SetValue(0);
    }

    private static void ChangeVar() => Log.Info("Remaking File");

    private void ShowValues() => Log.Info(string.Create(CultureInfo.CurrentCulture, $"{_date.Value} {_name.Value}"));
}
