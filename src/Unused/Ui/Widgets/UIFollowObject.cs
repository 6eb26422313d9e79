namespace Fernhallow;

/// <summary>Keeps a UI object in front of an object of the world.</summary>
public sealed class UIFollowObject : Component
{
    public Transform? objectToFollow { get; set; }

    protected override void OnLateFrame()
    {
        if (objectToFollow == null || !objectToFollow.Owner.Alive() || Owner.Parent == null) return;
        var screen = CameraRef.Instance.MainCamera.ToScreen(objectToFollow.WorldPosition);
        Owner.Position = Owner.Parent.Transform.FromScreen(screen);
    }
}
