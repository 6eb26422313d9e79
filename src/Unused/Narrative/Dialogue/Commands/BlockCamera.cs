namespace Fernhallow;

/// <summary>Dialogue command that blocks the camera of the story scene, or lets the player drag it again.</summary>
public sealed class BlockCamera : Command
{
    [System.Text.Json.Serialization.JsonPropertyName("blockCamera")]
    public bool IsBlocked { get; set; }

    public override void OnEnter()
    {
        Zelt.CameraDrag?.SetDraggableDirection(IsBlocked ? CameraDrag.DragDirection.None : CameraDrag.DragDirection.All);
        Continue();
    }
}
