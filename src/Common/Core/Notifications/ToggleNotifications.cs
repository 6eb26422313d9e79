namespace Fernhallow;

/// <summary>Lets the player turn notifications on and off. The object also needs a <see cref="Toggle"/>.</summary>
public sealed class ToggleNotifications : Component
{
    private Toggle _toggleBox = null!; // set in OnCreated

    /// <summary>Shown while notifications are on. Has no effect unless <see cref="statusOff"/> is set, too.</summary>
    public SceneObject? statusOn { get; set; }
    public SceneObject? statusOff { get; set; }

    public void OnToggleChange(bool value)
    {
        Log.Info("Toggle value : " + value);
        if (value) Zelt.Notifications?.RegisterNotificationTypes();
        else Zelt.Notifications?.UnRegisterFromNotifications();
        Preferences.Set(NotificationManager.RegisteredKey, value ? 1 : 0);
        UpdateStatusObject();
    }

    public void UpdateStatusObject()
    {
        if (statusOn == null || statusOff == null) return;
        statusOn.Active = _toggleBox.Value;
        statusOff.Active = !_toggleBox.Value;
    }

    protected override void OnCreated()
    {
        _toggleBox = Require<Toggle>();
        _toggleBox.Changed += OnToggleChange;
    }

    protected override void OnEnabled()
    {
        _toggleBox.Value = NotificationManager.AreEnabled;
        UpdateStatusObject();
    }
}
