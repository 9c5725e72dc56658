using System.Net;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Server.Kestrel.Transport.Sockets;

namespace Kelvo.LocalServices;

/// <summary>
/// Hangs up on other users of this machine, wherever the system tells who calls. A cookie does not prove it, since browsers send
/// it to every port.
/// </summary>
internal sealed class PrivateTransport(SocketTransportFactory sockets) : IConnectionListenerFactory
{
    public async ValueTask<IConnectionListener> BindAsync(EndPoint endpoint, CancellationToken cancellationToken = default) =>
        new Listener(await sockets.BindAsync(endpoint, cancellationToken));

    private sealed class Listener(IConnectionListener everybody) : IConnectionListener
    {
        public EndPoint EndPoint => everybody.EndPoint;

        /// <summary>
        /// Closes a stranger's connection before it accepts the next. Even silent, they could take all files that the services
        /// may open, which ends them.
        /// </summary>
        public async ValueTask<ConnectionContext?> AcceptAsync(CancellationToken cancellationToken = default)
        {
            while (await everybody.AcceptAsync(cancellationToken) is { } connection)
            {
                if (!IsStranger(connection))
                    return connection;

                await connection.DisposeAsync();
            }

            return null;
        }

        public ValueTask UnbindAsync(CancellationToken cancellationToken = default) => everybody.UnbindAsync(cancellationToken);

        public ValueTask DisposeAsync() => everybody.DisposeAsync();

        private static bool IsStranger(ConnectionContext connection) =>
            SocketOwner.IsOurs((IPEndPoint)connection.RemoteEndPoint!, (IPEndPoint)connection.LocalEndPoint!) is false;
    }
}
