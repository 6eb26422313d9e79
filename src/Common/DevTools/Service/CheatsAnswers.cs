namespace Fernhallow;

/// <summary>Answer of the testers' service.</summary>
/// <param name="insertId">Number under which other testers find the uploaded data.</param>
public record Response(int success, int code, string? message, int insertId);

/// <summary>The device from which a snapshot or a macro comes.</summary>
public sealed record Device(string? email, string? description, string? OS, string? resH, string? resW, float framerate);

public sealed record SnapshotData(int success, int code, string? message, int insertId, Snapshot? bundle)
    : Response(success, code, message, insertId);

/// <param name="idSnapshot">Number of the snapshot, or -1 if the service has none.</param>
/// <param name="json">The save in the snapshot.</param>
public sealed record Snapshot(int idSnapshot = -1, string? name = null, string? description = null, Device? device = null,
    string? version = null, string? creationTime = null, string? json = null);

/// <summary>Answer to a request for a macro. The field for the message holds the macro.</summary>
public sealed record MacroData(int success, int code, Macro? message, int insertId);

/// <param name="macro">Text of the macro.</param>
public sealed record Macro(
    int idMacro, string? name, string? description, Device? device, string? version, string? creationTime, string? macro);
