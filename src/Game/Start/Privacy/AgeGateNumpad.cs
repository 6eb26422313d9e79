using System.Globalization;

namespace Fernhallow;

/// <summary>Asks for the player's age with a keypad. The age has at most two digits; a third digit pushes the first one out.</summary>
public sealed class AgeGateNumpad : Component
{
    private const string Nothing = "- -";

    private int ageInt;

    public required Label ageText { get; init; }

    /// <summary>The keys with digits. The label of each key is its digit.</summary>
    public required IReadOnlyList<Button> numPadButtons { get; init; }
    public required Button backButton { get; init; }
    public required Button okButton { get; init; }

    /// <summary>Object that is hidden when the player has entered an age. If it is null, the object of this component is hidden.</summary>
    public SceneObject? agegateUI { get; set; }

    public void OnNumberTap(Button button) => SetAgeButton(int.Parse(button.Owner.Label().Text, CultureInfo.InvariantCulture));

    /// <param name="value">A digit to add, or a negative number to delete the last digit.</param>
    public void SetAgeButton(int value)
    {
        ageInt = value < 0 ? ageInt / 10 : ageInt % 10 * 10 + value;
        ageText.Text = ageInt <= 0 ? Nothing : ageInt.ToString(CultureInfo.InvariantCulture);
        okButton.Interactable = ageInt > 0;
    }

    public void OnBackTap()
    {
        if (ageText.Text is not ("" or Nothing)) SetAgeButton(-1);
    }

    public void OnAcceptTap()
    {
        if (ageInt <= 0) return;
        Log.Info("AGE INT " + ageInt);
        CCPA.SetAge(ageInt);
        (agegateUI ?? Owner).Active = false;
    }

    /// <summary>Handles digits, Backspace and Enter of the keyboard.</summary>
    protected override void OnFrame()
    {
        if (!backButton.IsReachable) return; // a popup covers the keypad
        for (var digit = 0; digit <= 9; digit++)
        {
            if (Keys.WentDown(Key.D0 + digit)) SetAgeButton(digit);
        }
        if (Keys.WentDown(Key.Backspace)) OnBackTap();
        if (Keys.WentDown(Key.Enter)) OnAcceptTap();
    }

    protected override void OnCreated()
    {
        SetAgeButton(0);
        foreach (var button in numPadButtons)
        {
            button.ClearListeners();
            button.Clicked += () => OnNumberTap(button);
        }
        backButton.ClearListeners();
        backButton.Clicked += OnBackTap;
        okButton.Clicked += OnAcceptTap;
        Listen(() => Touches.Missed += OnMissed, () => Touches.Missed -= OnMissed);
    }

    /// <summary>Shakes the field for the age if the player taps OK before entering a number.</summary>
    private void OnMissed(Pointer pointer, Control? disabledControl)
    {
        if (disabledControl != okButton) return;
        okButton.Owner.ShakeHead(6);
        ageText.Owner.Parent!.Shake(7, 1.1f);
    }
}
