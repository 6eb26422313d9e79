namespace Fernhallow;

/// <summary>What the testers' service answers.</summary>
/// <param name="insertId">Of what was sent, under which others find it.</param>
public record Response(int success, int code, string? message, int insertId);

/// <summary>The device something comes from.</summary>
public sealed record Device(string? email, string? description, string? OS, string? resH, string? resW, float framerate);

public sealed record SnapshotData(int success, int code, string? message, int insertId, Snapshot? bundle)
    : Response(success, code, message, insertId);

/// <param name="idSnapshot">-1 when the service has none for it.</param>
/// <param name="json">The save itself.</param>
public sealed record Snapshot(int idSnapshot = -1, string? name = null, string? description = null, Device? device = null,
    string? version = null, string? creationTime = null, string? json = null);

/// <summary>Here the macro takes the place of a message.</summary>
public sealed record MacroData(int success, int code, Macro? message, int insertId);

/// <param name="macro">The recorded touches.</param>
public sealed record Macro(
    int idMacro, string? name, string? description, Device? device, string? version, string? creationTime, string? macro);
